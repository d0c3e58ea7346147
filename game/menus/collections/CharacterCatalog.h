/// The screen with the singers whose voices can be played like an instrument.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ads/AdReward.h"
#include "game/content/characters/CharacterConfig.h"
#include "game/levels/SceneController.h"
#include "game/menus/freeplay/ModeSongUI.h"

namespace rvx {

// One singer in the list. SetInfo has to come before the clicks, which work with the index and the
// data that it stores.
class CharacterItemUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> nameText;
    engine::Ref<engine::Object> iconLock, btnDetail;

    void SetInfo(int index, const CharacterData& shown);
    void UnlockCharacter();
    void ShowCharacterDetail();

private:
    // Makes either the lock or the detail button active, depending on the stored unlock flag.
    void ShowLock();

    int id = 0; ///< index in the catalog
    // A copy of the singer's data, so the item needs no pointer into the catalog.
    CharacterData data;
    AdReward ad;
};

class ListCharacterController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<CharacterConfig> characterConfig;
    engine::Ref<CharacterItemUI> itemPrefab;
    engine::Ref<engine::Object> container;

    void LoadListCharacter(); ///< does nothing after the first call

private:
    void UnlockCharacterDefault();

    bool isLoaded = false;
};

/// The songs of one singer.
class CharacterDetailUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    // Set in OnCreated and null before that, so the detail view must have been created before an
    // item opens it.
    static inline engine::Ref<CharacterDetailUI> ins;

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Label> nameText;
    engine::Ref<engine::Object> container, listSongContainer;
    engine::Ref<CharacterTestSongUI> songUIPrefab;

    void Show(int index, const CharacterData& shown);
    void Hide() { container->SetActive(false); }

    void OnCreated() override { ins = this; }

private:
    // Index of the singer whose songs fill the rows. The list counts from 0, so -1 matches no
    // singer and the first Show builds the rows.
    int charId = -1;
};

class SelectCharacterController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<ListCharacterController> listCharacterController;

    void OnBackButtonClick();

    void OnStarted() override;
};

} // namespace rvx

/// The singers whose voices can be played like an instrument, and the songs that each of them knows.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Asset.h"
#include "engine/ui/Image.h"
#include "game/ads/AdReward.h"
#include "game/chart/SongRecords.h"
#include "game/levels/SceneController.h"
#include "game/menus/freeplay/SongUI.h"

namespace rvx {

struct CharacterData {
    void Describe(engine::Describer&);

    std::string characterID;
    engine::SpriteRef characterIcon;
    std::vector<engine::AudioClipRef> voices; ///< by lane; none: the player's own instrument
    std::vector<int> commonInstOffsets;       ///< by lane: the MIDI note at which the clip sounds as it was recorded
    std::vector<CharacterSongData> instOffsets;
    std::vector<std::string> songIds; ///< the first is open as soon as the singer is

    const std::vector<int>& GetInstOffsets(std::string_view songId) const;
};

class CharacterConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<CharacterData> characterData;

    const CharacterData* Find(std::string_view id) const;
};

class CharacterItemUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Object> iconLock, btnDetail;

    void SetInfo(int index, const CharacterData& shown);
    void UnlockCharacter();
    void ShowCharacterDetail();

private:
    void ShowLock();

    int id = 0; ///< place in the catalogue
    CharacterData data;
    AdReward ad;
};

class ListCharacterController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::AssetRef<CharacterConfig> characterConfig;
    engine::Ref<CharacterItemUI> itemPrefab;
    engine::Ref<engine::Object> container;

    void LoadListCharacter(); ///< once

private:
    void UnlockCharacterDefault();

    bool isLoaded = false;
};

/// The songs of one singer.
class CharacterDetailUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<CharacterDetailUI> ins;

    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Object> container, listSongContainer;
    engine::Ref<SongUI> songUIPrefab;

    void Show(int index, const CharacterData& shown);
    void Hide() { container->SetActive(false); }

    void OnCreated() override { ins = this; }

private:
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

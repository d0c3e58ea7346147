/// The workshop: players choose a part of each kind and get a light of their own. All that they have made can sing
/// together on a stage of the loop music, which is part of this screen.
#pragma once

#include "engine/ui/List.h"
#include "game/levels/SceneController.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/modes/maker/CharacterMakerController.h"
#include "game/modes/maker/CharacterPartItemUI.h"
#include "game/modes/maker/ListCharacterMakerLoader.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class CharacterMakerGameController : public SceneController, public engine::ListSource {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using TabRef = engine::Ref<TabHeader>;
    using PartsRef = engine::AssetRef<ListCharacterPartData>;

    void Describe(engine::Describer&);

    static inline engine::Ref<CharacterMakerGameController> instance;

    /// Also the numbers of the kinds of parts.
    static constexpr int TAB_HEAD = 0, TAB_EYES = 1, TAB_MOUTH = 2, TAB_BODY = 3, TAB_ACCESSORY = 4, TAB_MUSIC = 5;

    engine::Ref<engine::List> scroller;
    engine::Ref<CharacterPartItemRowUI> rowTemplate; ///< as many parts stand in a row as it has cells
    TabRef tabHead, tabEyes, tabMouth, tabBody, tabAccessory, tabMusic;
    // Marks of the tabs in which something has been chosen
    ObjectRef iconHeadSelected, iconEyesSelected, iconMouthSelected, iconBodySelected, iconAccessorySelected;
    ObjectRef iconMusicSelected;
    PartsRef listHeads, listEyes, listMouths, listBodys, listAccessories, listMusics;
    engine::Ref<CharacterMakerController> characterMakerController; ///< who is being made; its parent is its spot
    ObjectRef mainUI, gameUI, resultUI;
    engine::Ref<ListCharacterMakerLoader> listCharacterMakerLoader;
    ObjectRef mixBeatMap, btnMakeCharacter;
    ObjectRef hint; ///< how to begin, while nothing is chosen

    int currentTab = TAB_HEAD;
    std::vector<CharacterParts> partRows;
    CharacterMakerData characterMakerData; ///< of who is being made
    engine::Ref<CharacterPartItemUI> currentSelectedCharacterPartItemUI;
    int adActionCount = 0;

    // Buttons
    void OnSelectTab(int tab) { SelectTab(tab, false); }
    void OnClickMakeCharacter();
    void OnClickMakeOneMoreCharacter(); ///< or goes on with the one that isn't ready
    void OnClickMixBeat();
    void OnClickHomeButton();
    void OnClickBackButton();

    void SelectTab(int tab, bool force);
    void OnSelectCharacterPart(engine::Ref<CharacterPartItemUI> cell);
    void CheckAndShowAds();
    bool IsCharacterComplete() const;
    bool IsChosen(const CharacterPartData& part) const;
    /// The part of a made light, or none when it isn't on offer any more.
    std::shared_ptr<CharacterPartData> FindPart(CharacterPartType type, const CharacterMakerData& made) const;
    std::vector<CharacterParts> SplitIntoRows(const CharacterParts& parts) const;

    // What has been made, the oldest first
    std::vector<CharacterMakerData> GetListCharacterMakerData() const;
    engine::Outcome SaveListCharacterMakerData(const std::vector<CharacterMakerData>& made) const;

    int GetNumberOfCells(engine::List&) override { return int(partRows.size()); }
    float GetCellViewSize(engine::List& list, int) override;
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int dataIndex, int cellIndex) override;

    void OnCreated() override;
    void OnStarted() override;

private:
    void ShowProgress();
    engine::Outcome StoreCharacter();
    void ShowPanel(ObjectRef panel); ///< and no other; none is allowed
    ObjectRef Spot() const { return characterMakerController->GetObject().Parent(); }
};

} // namespace rvx

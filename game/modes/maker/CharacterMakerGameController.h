/// The workshop. Players build a light by choosing a part of each kind. All lights that they have finished can sing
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

    /// Numbers of the tabs, which are also the values of CharacterPartType.
    static constexpr int TAB_HEAD = 0, TAB_EYES = 1, TAB_MOUTH = 2, TAB_BODY = 3, TAB_ACCESSORY = 4, TAB_MUSIC = 5;

    engine::Ref<engine::List> scroller;
    engine::Ref<CharacterPartItemRowUI> rowTemplate; ///< its number of cells is the number of parts in a row
    TabRef tabHead, tabEyes, tabMouth, tabBody, tabAccessory, tabMusic;
    // Marks on the tabs in which a part is chosen
    ObjectRef iconHeadSelected, iconEyesSelected, iconMouthSelected, iconBodySelected, iconAccessorySelected;
    ObjectRef iconMusicSelected;
    PartsRef listHeads, listEyes, listMouths, listBodys, listAccessories, listMusics;
    /// The light that is being built; its parent is the place where it stands.
    engine::Ref<CharacterMakerController> characterMakerController;
    ObjectRef mainUI, gameUI, resultUI;
    engine::Ref<ListCharacterMakerLoader> listCharacterMakerLoader;
    ObjectRef mixBeatMap, btnMakeCharacter;
    ObjectRef hint; ///< explains how to begin; visible while nothing is chosen

    int currentTab = TAB_HEAD;
    std::vector<CharacterParts> partRows;
    CharacterMakerData characterMakerData; ///< of the light that is being built
    engine::Ref<CharacterPartItemUI> currentSelectedCharacterPartItemUI;
    int adActionCount = 0;

    // Buttons
    void OnSelectTab(int tab) { SelectTab(tab, false); }
    void OnClickMakeCharacter();
    void OnClickMakeOneMoreCharacter(); ///< or continues the unfinished one
    void OnClickMixBeat();
    void OnClickHomeButton();
    void OnClickBackButton();

    void SelectTab(int tab, bool force);
    void OnSelectCharacterPart(engine::Ref<CharacterPartItemUI> cell);
    void CheckAndShowAds();
    bool IsCharacterComplete() const;
    bool IsChosen(const CharacterPartData& part) const;
    /// Returns the part of this kind, or null if the light has none or if it is no longer offered.
    std::shared_ptr<CharacterPartData> FindPart(CharacterPartType type, const CharacterMakerData& made) const;
    std::vector<CharacterParts> SplitIntoRows(const CharacterParts& parts) const;

    // The finished lights, the oldest first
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
    void ShowPanel(ObjectRef panel); ///< hides the other panels; null hides all
    ObjectRef Spot() const { return characterMakerController->GetObject().Parent(); }
};

} // namespace rvx

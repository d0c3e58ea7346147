/// The screen on which players choose a game mode. Weeks, songs and singers are chosen in panels of the same scene,
/// which are opened by name. The panel that was open last opens again at the next visit.
#pragma once

#include "engine/ui/Label.h"
#include "game/menus/freeplay/FreePlayController.h"
#include "game/webgames/catalog/WebGameCatalogRuntimeLoader.h"

#include <optional>

namespace rvx {

class ModeSelectController : public SceneController {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    /// The names of these panels are stored, and other classes use them to open a panel.
    enum ModeSelectSubScreen {
        StoryMode,
        FreePlay,
        FreePlayLandscape,
        FreePlayShotting,
        TwoJivler,
        CharacterTest,
        StoryModeNoteUp,
        Challenge,
        PracticeFreePlay,
        character,
        BrindleFreePlay,
        FreePlayHtml5,
    };

    static inline engine::Ref<ModeSelectController> ins;
    static inline std::string preSubscene; ///< the panel that opens at the next visit only

    ObjectRef screenContainer; ///< the parent of the boards below
    engine::Ref<FreePlayController> freePlayController;
    ObjectRef weekSelect, achievement, freePlayLandscapeController;
    ObjectRef leaderboardScreenPrefab, playerPPRankingPPScreenPrefab;
    engine::Event<> onOpenCharacters; ///< opens the view in which singers are chosen
    engine::Ref<engine::Label> eventButtonText, eventButtonDescription;
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< the catalog that comes with the program

    bool isEnteringGame = false; ///< another scene is being opened, so further presses are ignored

    // Buttons of the modes
    void OnClickStoryMode();
    void OnClickStoryModeNoteUp();
    void OnClickFreePlay();
    void OnClickFreePlayBrindle();
    void OnClickBrindleFreePlay();
    void OnClickFreePlayLandscape();
    void OnClickFreePlayShottingGame();
    void OnClickFreePlayTwoJivler();
    void OnClickCharacterTestMode();
    void OnClickCharacterTestV2Mode();
    void OnClickPracticeFreePlay();
    void OnChallengeMenuClicked();
    void OnClickFreePlayHtml5();
    void OnClickFoodMode();
    void OnClickEvent(std::string sceneName);
    void OnClickRegularEvent();

    // Start a play directly
    void OnClickStart(); ///< plays the song that was played last
    void OnClickStartStoryMode();
    void OnClickTryWeekWithAds(); ///< after an advertisement, plays a locked week and unlocks it permanently

    void OnClickLeaderBoard();
    void OnClickPlayerPPRankingButton();
    void OnClickHome();
    void OpenGameWebShell();

    void OpenSubScreen(std::string name) override;

    void OnCreated() override;
    void OnStarted() override;

private:
    void OpenMode(ModeSelectSubScreen panel, std::string_view label, std::optional<GameMode> mode = {});
    void OpenPanelOf(const std::string& name);
    void Leave(std::string sceneName);
    void ShowBoard(ObjectRef& board, const ObjectRef& original);

    // WeekStart.cpp
    engine::Routine EnterStoryWeek(SongRef song);
    engine::Routine TryWeekWithAdsRoutine(SongRef song);
    void CancelStart(std::string_view reason);

    engine::Routine OpenGameWebShellRoutine();
    WebGameCatalogRuntimeLoader catalogLoader;

    ObjectRef leaderboardScreen, ppRankingScreen;
};

} // namespace rvx

/// The screen of modes. What a mode needs to be chosen (weeks, songs, singers) are panels of the same scene, opened by
/// name; the open one is open again at the next visit.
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

    /// Its names are stored and requested from elsewhere.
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
    static inline std::string preSubscene; ///< opened once, at the start of the next visit

    ObjectRef screenContainer; ///< of the boards below
    engine::Ref<FreePlayController> freePlayController;
    ObjectRef weekSelect, achievement, freePlayLandscapeController;
    ObjectRef leaderboardScreenPrefab, playerPPRankingPPScreenPrefab;
    engine::Event<> onOpenCharacters; ///< opens the view in which singers are chosen
    engine::Ref<engine::Label> eventButtonText, eventButtonDescription;
    engine::AssetRef<WebGameCatalog> webGameCatalog; ///< as it was delivered

    bool isEnteringGame = false; ///< on the way out: the first press wins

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

    // Straight into a play
    void OnClickStart(); ///< the song that was played last
    void OnClickStartStoryMode();
    void OnClickTryWeekWithAds(); ///< plays a locked week and opens it for good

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
    void StayHere(std::string_view reason);

    engine::Routine OpenGameWebShellRoutine();
    WebGameCatalogRuntimeLoader catalogLoader;

    ObjectRef leaderboardScreen, ppRankingScreen;
};

} // namespace rvx

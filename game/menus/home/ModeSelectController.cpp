/*
 * Runs the mode selection screen. A click on a mode opens a panel by its name, and OpenPanelOf
 * turns that name into a game mode and the list to show; a panel requested by another scene
 * through preSubscene takes the same path. Clicks that lead to another scene set isEnteringGame,
 * which blocks further clicks in the handlers that test it. The flag must be cleared on each path
 * that stays here, or those buttons would remain dead.
 */
#include "game/menus/home/ModeSelectController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/menus/home/HomeServices.h"
#include "game/menus/notices/FrcUpdt.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/ScreenReady.h"
#include "game/webgames/catalog/PortalLaunch.h"

namespace rvx {

using namespace engine;
using Panel = ModeSelectController::ModeSelectSubScreen;

// These names are also the panel names. OpenMode passes them on as text and OpenPanelOf compares
// some of them with literals, so a name that is changed here must be changed there too.
DESCRIBE_ENUM(ModeSelectController::ModeSelectSubScreen, StoryMode, FreePlay, FreePlayLandscape, FreePlayShotting,
              TwoJivler, CharacterTest, StoryModeNoteUp, Challenge, PracticeFreePlay, character, BrindleFreePlay,
              FreePlayHtml5)

DESCRIBE(ModeSelectController)
{
    BASES(SceneController)
    FIELDS(webGameCatalog, screenContainer, weekSelect, achievement, freePlayController, freePlayLandscapeController)
    FIELDS(leaderboardScreenPrefab, playerPPRankingPPScreenPrefab, onOpenCharacters, eventButtonText)
    FIELDS(eventButtonDescription)
    RUNTIME(isEnteringGame, preSubscene)
    CALLABLE(OnClickStoryMode, OnClickStoryModeNoteUp, OnClickFreePlay, OnClickFreePlayBrindle, OnClickBrindleFreePlay)
    CALLABLE(OnClickFreePlayLandscape, OnClickFreePlayShottingGame, OnClickFreePlayTwoJivler, OnClickCharacterTestMode)
    CALLABLE(OnClickCharacterTestV2Mode, OnClickPracticeFreePlay, OnChallengeMenuClicked, OnClickFreePlayHtml5)
    CALLABLE(OnClickFoodMode, OnClickEvent, OnClickRegularEvent, OnClickStart, OnClickStartStoryMode)
    CALLABLE(OnClickTryWeekWithAds, OnClickLeaderBoard, OnClickPlayerPPRankingButton, OnClickHome, OpenGameWebShell)
}

void ModeSelectController::OnCreated()
{
    SceneController::OnCreated();
    ins = this;
    // Happens at creation, before OnStarted opens a panel, so no event id is carried over from an
    // earlier visit.
    if (ModeChoice::ins)
        ModeChoice::ins->eventId.clear();
}

void ModeSelectController::OnStarted()
{
    // The exchange empties preSubscene, so a request such as the one from HomeController counts
    // for a single visit.
    OpenSubScreen(std::exchange(preSubscene, "")); // if it is empty, the panel that was open last
    ScreenReady();
    CreateObject("ForcedUpdate")->Add<FrcUpdt>();
    // Without an open panel, story mode becomes the current mode, whatever was played before.
    if (currentSubScreen.empty())
        SongCatalog::ins->SetGameMode(GameMode::StoryMode);
    if (IPlayerPresence::current)
        IPlayerPresence::current->Update();
}

// Panels

void ModeSelectController::OpenSubScreen(std::string name)
{
    SceneController::OpenSubScreen(std::move(name));
    SetShown(achievement, false);
    // Uses currentSubScreen instead of the requested name, because an empty request can lead to
    // the panel that was open last.
    OpenPanelOf(currentSubScreen);
}

/// Opens the panel and sets the game mode that belongs to it.
void ModeSelectController::OpenPanelOf(const std::string& name)
{
    // Clears the flag while reading it, so a pending update runs once, and does so before a panel
    // shows the songs.
    if (std::exchange(SongCatalog::ins->needUpdateListSong, false))
        SongCatalog::ins->UpdateListSong();
    // Several modes share this one list. Each branch sets its mode before it calls this, so that
    // the list appears with the right mode.
    auto songs = [this] { freePlayController->GetObject().SetActive(true); };
    if (const GameModeRules* rules = FindModeOfPanel(name)) {
        // Must come first, because the tests below ask about the mode that is current by then.
        SongCatalog::ins->SetGameMode(rules->mode);
        // the song list of a server may have no weeks for this story
        if (ModeChoice::ins->IsStoryMode() && WeeksOnTheWay().empty()) {
            TellPlayer("No songs found");
            OnCloseSubScreen();
        } else if (ModeChoice::ins->IsStoryMode())
            SetShown(weekSelect, true);
        else if (rules->mode != GameMode::Challenge) // the challenge mode has its own screen with this name
            songs();
    } else if (name == "FreePlayLandscape") {
        SetShown(freePlayLandscapeController, true); // this also sets the mode
    } else if (name == "character") {
        onOpenCharacters();
    } else if (name == "FreePlayHtml5") {
        SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5);
        songs();
    } else if (constexpr View Search = "search_"; name.starts_with(Search)) {
        // The panel name carries the search text: "search_abc" opens the free play list and
        // searches it for "abc".
        SongCatalog::ins->SetGameMode(GameMode::FreePlay);
        songs();
        // The routine is started on the list's controller, not on this screen, and goes on after
        // the call below closes the panel.
        Start(freePlayController, freePlayController->SearchSong(name.substr(Search.size())));
        OnCloseSubScreen();
    }
}

// Opens the panel and reports the click. Without a mode, the choice is left to what the panel
// itself sets. The label can differ for buttons that share a panel, as with "Brindle" and
// "BrindleFreePlay", so that the statistics can tell them apart.
void ModeSelectController::OpenMode(Panel panel, View label, std::optional<GameMode> mode)
{
    if (mode)
        SongCatalog::ins->SetGameMode(*mode);
    OpenSubScreen(EnumOf<Panel>().Text(panel));
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick(label);
}

void ModeSelectController::OnClickStoryMode() { OpenMode(StoryMode, "StoryMode"); }
void ModeSelectController::OnClickStoryModeNoteUp() { OpenMode(StoryModeNoteUp, "NoteUp"); }

// Does nothing while another scene is being entered, since a new mode would change what that scene
// starts with. The handlers below, down to OnClickFreePlayHtml5, make the same test.
void ModeSelectController::OnClickFreePlay()
{
    if (!isEnteringGame)
        OpenMode(FreePlay, "FreePlay", GameMode::FreePlay);
}

void ModeSelectController::OnClickFreePlayBrindle()
{
    if (!isEnteringGame)
        OpenMode(BrindleFreePlay, "Brindle", GameMode::BrindleFreePlay);
}

void ModeSelectController::OnClickBrindleFreePlay()
{
    if (!isEnteringGame)
        OpenMode(BrindleFreePlay, "BrindleFreePlay", GameMode::BrindleFreePlay);
}

void ModeSelectController::OnClickFreePlayLandscape()
{
    if (!isEnteringGame)
        OpenMode(FreePlayLandscape, "FreePlayLandscape");
}

void ModeSelectController::OnClickFreePlayShottingGame()
{
    if (!isEnteringGame)
        OpenMode(FreePlayShotting, "Shotting", GameMode::FreePlayShottingGame);
}

void ModeSelectController::OnClickFreePlayTwoJivler()
{
    if (!isEnteringGame)
        OpenMode(TwoJivler, "TwoJivler", GameMode::TwoJivler);
}

void ModeSelectController::OnClickCharacterTestMode()
{
    if (!isEnteringGame)
        OpenMode(CharacterTest, "Character test");
}

void ModeSelectController::OnClickCharacterTestV2Mode()
{
    if (!isEnteringGame)
        OpenMode(CharacterTest, "Character test V2", GameMode::CharacterTestV2);
}

void ModeSelectController::OnClickPracticeFreePlay()
{
    if (!isEnteringGame)
        OpenMode(PracticeFreePlay, "PracticeFreePlay", GameMode::PracticeFreePlay);
}

void ModeSelectController::OnChallengeMenuClicked()
{
    if (!isEnteringGame)
        OpenMode(Challenge, "Challenge", GameMode::Challenge);
}

void ModeSelectController::OnClickFreePlayHtml5()
{
    if (!isEnteringGame)
        OpenMode(FreePlayHtml5, "FreePlayHtml5", GameMode::FreePlayHtml5);
}

// Other screens

/// Opens another scene. If it doesn't exist, this screen stays open and usable.
void ModeSelectController::Leave(std::string sceneName)
{
    // Sets the flag for an existing scene and clears it for a missing one, even if the caller has
    // already set it. This has to come before the next line, which moves the name away.
    isEnteringGame = SceneExists(sceneName);
    LoadScene(std::move(sceneName));
}

void ModeSelectController::OnClickStart()
{
    // Tests and sets the flag in one step, so a second quick click ends here and the run isn't
    // started twice.
    if (std::exchange(isEnteringGame, true))
        return;
    SongCatalog::ins->SetGameMode(GameMode::FreePlay);
    SongRun& songRun = *SongRun::ins;
    // The run is started before its scene name is asked for below, so that the name belongs to
    // this run.
    songRun.StartGame(GameMode::FreePlay, songRun.GetLastLevel(GameMode::FreePlay), false);
    Leave(songRun.GetSceneGameName());
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("Start");
}

void ModeSelectController::OnClickFoodMode()
{
    if (std::exchange(isEnteringGame, true))
        return;
    // The mode has to be set before the scene name is requested further down.
    ModeChoice::ins->gameMode = GameMode::Food;
    AudioManager2::Instance().StopBGM();
    SceneLoading::Instance()->StartLoading();
    Leave(SongRun::ins->GetSceneGameName());
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("Food Mode");
}

void ModeSelectController::OnClickEvent(std::string sceneName)
{
    // The name isn't moved here, because the label on the next line still needs it.
    LoadScene(sceneName);
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("OnClickEvent_" + sceneName);
}

void ModeSelectController::OnClickRegularEvent()
{
    if (!std::exchange(isEnteringGame, true))
        Leave(std::string(SCENE_EVENT_REGULAR));
}

void ModeSelectController::OnClickHome() { LoadScene(std::string(SCENE_HOME)); }

// Creates the board at the first click and shows the same one again later. The parameter board
// refers to the member, so the new object is remembered there.
void ModeSelectController::ShowBoard(ObjectRef& board, const ObjectRef& original)
{
    if (!board) {
        board = Instantiate(original, screenContainer);
        // Gives the new board a fixed place and scale inside the container, whatever the prefab
        // was saved with.
        board->transform.SetLocalPosition({});
        board->transform.SetLocalScale({1, 1, 1});
    }
    board->SetActive(true);
}

void ModeSelectController::OnClickLeaderBoard() { ShowBoard(leaderboardScreen, leaderboardScreenPrefab); }
void ModeSelectController::OnClickPlayerPPRankingButton() { ShowBoard(ppRankingScreen, playerPPRankingPPScreenPrefab); }

void ModeSelectController::OpenGameWebShell()
{
    // The flag is set before the routine starts, so the other buttons stay blocked while the
    // catalog loads.
    if (!std::exchange(isEnteringGame, true))
        Start(this, OpenGameWebShellRoutine());
}

Routine ModeSelectController::OpenGameWebShellRoutine()
{
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingText(Translated("Loading..."));
    co_await SceneLoading::Instance()->UntilCancelled(catalogLoader.EnsureCatalogLoaded(webGameCatalog, true));
    // The wait also ends when the player cancels, so this is tested before the catalog is used.
    // The flag is cleared to make the buttons work again.
    if (SceneLoading::Instance()->IsCancelled()) {
        isEnteringGame = false;
        co_return;
    }
    const auto& catalog = catalogLoader.Catalog();
    SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5);
    ComingPlay& comingPlay = *ComingPlay::ins;
    // A missing catalog isn't an error yet. The launch data is then made without a portal entry,
    // and the address decides below whether there is anything to open.
    comingPlay.html5GameData = MakePortalLaunch(catalog ? catalog->PortalEntry() : nullptr);
    LogInfo("OpenGameWebShell: {}", comingPlay.html5GameData->fileUrl);
    if (comingPlay.html5GameData->fileUrl.empty()) {
        isEnteringGame = false;
        // This path stays in the menu, so the loading screen must be closed, or it would cover the
        // message and the buttons.
        SceneLoading::Instance()->EndLoading();
        ToastManager::Instance().showToast("Web shell URL is not set.");
        co_return;
    }
    // The music stops only once there is an address, so a cancelled or failed attempt leaves it
    // playing.
    AudioManager2::Instance().StopBGM();
    Leave(std::string(SCENE_GAME_WEB_SHELL));
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("WebShell");
}

} // namespace rvx

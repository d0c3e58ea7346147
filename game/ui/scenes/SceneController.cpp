/*
 * Moves the player between scenes, and between the panels of one scene. LoadScene is the animated
 * way: PrepareScene loads the scene in the background and holds back its activation, while
 * ChangeRoutine plays the exit, covers the screen and then releases the load. The two routines
 * share loadSceneOperation, and isChangingScene keeps a second change out. The other scene methods
 * load directly, without animation or that check. The panel opened last is stored per scene.
 */
#include "game/ui/scenes/SceneController.h"

#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/levels/LevelController.h"
#include "game/play/music/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(SceneController)
{
    FIELDS(listTrigger, delayTimeBeforeLoading, subScenes)
    RUNTIME(isChangingScene, currentSubScreen)
    CALLABLE(LoadScene, ChangeScene, GoToHome, GoToModeSelect, ReloadScene, OpenSubScreen, OnCloseSubScreen)
}

/// The operators may know variants that this version doesn't have.
static std::string Variant(std::string wanted, const char* builtIn)
{
    if (SceneExists(wanted))
        return wanted;
    LogWarning("{} is not there: {} stands in for it", wanted, builtIn);
    return builtIn;
}

// Names that are stored and compared everywhere: fixed for the whole run, whatever the configuration brings later.
const std::string& SceneController::SCENE_MODE_SELECT()
{
    // Worked out at the first call and then kept, so MODE_SELECT_3 must have its value by then. A
    // value of 7 gives "ModeSelect7" if that scene exists, otherwise "ModeSelect5".
    static const std::string name = Variant(fmt::format("ModeSelect{}", GameConfig::MODE_SELECT_3), "ModeSelect5");
    return name;
}

const std::string& SceneController::SCENE_GAME_RESULT()
{
    constexpr const char* usual = "GameResult";
    // Below 1, the plain name is used without a lookup. A value of 2 gives "GameResult2", or
    // "GameResult" if there is no such scene.
    static const std::string name =
        GameConfig::GAME_RESULT >= 1 ? Variant(fmt::format("{}{}", usual, GameConfig::GAME_RESULT), usual) : usual;
    return name;
}

void SceneController::OnCreated()
{
    Ref<LevelController> level = LevelController::ins;
    if (!level || !level->CanUpdateListSongInScene(World::Get().ActiveScene()))
        return;
    level->UpdateListSong();
    level->needUpdateListSong = false;
}

void SceneController::LoadScene(std::string sceneName)
{
    if (isChangingScene)
        return;
    // Set before the routines start, so that a second call during the exit animation returns at
    // the check above.
    isChangingScene = true;
    Start(this, PrepareScene(sceneName));
    Start(this, ChangeRoutine(sceneName));
}

Routine SceneController::PrepareScene(std::string sceneName)
{
    SetScreenOrientation(sceneName);
    // Gives the new orientation one frame before the load starts. The operation is thus set after
    // LoadScene has returned, and ChangeRoutine reads it only after the waits in LeaveScreen.
    co_await NextFrame();
    loadSceneOperation = LoadSceneAsync(sceneName, false);
}

Routine SceneController::ChangeRoutine(std::string sceneName)
{
    AudioManager2::Instance().PlaySFX("confirmMenu");
    co_await LeaveScreen();
    AllowActiveScene();
    co_await loadSceneOperation;
    StayWithout(sceneName);
}

// Ends a change to a name that has no scene: removes the loading screen and clears the flag, so
// that the player stays here and can choose again.
void SceneController::StayWithout(View sceneName)
{
    if (SceneExists(sceneName))
        return; // another load has taken its place
    SceneLoading::Instance()->EndLoading();
    isChangingScene = false;
}

Routine SceneController::LeaveScreen()
{
    TriggerAll(listTrigger);
    co_await SecondsReal(delayTimeBeforeLoading); // real time: plays are also left from their pause
    SceneLoading::Instance()->StartLoading();
    co_await SecondsReal(GameConfig::ANIM_TIME);
}

void SceneController::AllowActiveScene()
{
    // Holds the operation itself and not this object, so it can still be called after the
    // controller is gone.
    auto allow = [load = loadSceneOperation] {
        if (load)
            load->allowActivation = true;
    };
    // Spares new players the advertisement: with a limit of 3, those with 0 to 2 plays go on at
    // once.
    if (PlayerDataPrefs::GetNumberTimePlayGame() < GameConfig::TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS)
        allow();
    else
        ShowAdBefore(false, allow);
}

void SceneController::ShowAdBefore(bool isMain, std::function<void()> goOn)
{
    // Has to go on here, because the load would otherwise wait for its activation for ever.
    if (!AdsManager::ins)
        return goOn();
    // Goes on only if no advertisement was shown. After a shown one, going on depends on the third
    // argument below, which carries goOn too.
    auto onResult = [goOn](bool isShown) {
        if (!isShown)
            goOn();
    };
    AdsManager::ins->ShowAdsAndLoading(isMain, onResult, {this, goOn});
}

void SceneController::ChangeScene(std::string sceneName)
{
    SetScreenOrientation(sceneName);
    // The prefix is needed: without it, the name would mean the animated member function.
    engine::LoadScene(sceneName);
}

void SceneController::GoToHome() { engine::LoadScene(SCENE_HOME); }
void SceneController::GoToModeSelect() { engine::LoadScene(SCENE_MODE_SELECT()); }
void SceneController::ReloadScene() { engine::LoadScene(World::Get().ActiveScene()); }

void SceneController::SetScreenOrientation(View sceneName)
{
    // Names that aren't listed get portrait, so a new landscape scene has to be added here.
    const bool lies = sceneName == SCENE_GAME_LANDSCAPE || sceneName == SCENE_GAME_HTML5 ||
                      sceneName == SCENE_GAME_CONTAINER_LANDSCAPE;
    Screen::SetOrientation(lies ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait);
}

bool SceneController::IsSceneCanGetRewardFromBannerAd(View sceneName)
{
    static constexpr View Plays[] = {SCENE_GAME,
                                     SCENE_GAME_LANDSCAPE,
                                     SCENE_GAME_NOTE_UP,
                                     SCENE_GAME_NOTE_UP_LANDSCAPE,
                                     SCENE_GAME_CHALLENGE,
                                     SCENE_GAME_BRINDLE,
                                     SCENE_GAME_SHOTTING_GAME,
                                     SCENE_GAME_CHARACTER_TEST,
                                     SCENE_GAME_CHALLENGE_NOTE_UP,
                                     SCENE_GAME_CHALLENGE_BRINDLE,
                                     SCENE_GAME_CHALLENGE_SHOOTING_GAME,
                                     SCENE_GAME_CHARACTER_TEST_V2};
    return std::ranges::count(Plays, sceneName) > 0;
}

// Contains the scene's name, so that each scene remembers its own panel. "Home" gives
// "HomesubScene".
static std::string SubScreenKey() { return World::Get().ActiveScene() + "subScene"; }

void SceneController::OpenSubScreen(std::string name)
{
    // An empty name asks for the panel that was stored last in this scene.
    if (name.empty())
        name = StoredSettings().GetText(SubScreenKey());
    else
        StoredSettings().SetText(SubScreenKey(), name);
    currentSubScreen = name;
    // Shows the first panel with this name and leaves the others as they are. If none matches,
    // only currentSubScreen has changed.
    for (const Ref<Object>& panel : subScenes)
        if (panel && panel->name == name)
            return panel->SetActive(true);
}

// Forgets the panel, so that a later call without a name doesn't bring it back. Hiding it isn't
// done here.
void SceneController::OnCloseSubScreen() { StoredSettings().SetText(SubScreenKey(), ""); }

} // namespace rvx

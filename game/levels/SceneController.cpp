/*
 * Moves the player from one screen to the next and tracks the open panel. LoadScene starts two
 * routines that run side by side: one begins loading the scene but holds it back, the other fires
 * the triggers, covers the screen and then releases the scene, after an ad if one is due. They
 * meet in loadSceneOperation. isChangingScene turns further requests away until StayWithout clears
 * it for a scene that doesn't exist.
 */
#include "game/levels/SceneController.h"

#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongEntry.h"
#include "game/levels/SubScreens.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/ScreenReady.h"

#include <fmt/format.h>
#include <typeinfo>

namespace rvx {

using namespace engine;

DESCRIBE(SceneController)
{
    FIELDS(listTrigger, delayTimeBeforeLoading, subScenes)
    RUNTIME(isChangingScene, currentSubScreen)
    CALLABLE(LoadScene, ChangeScene, GoToHome, GoToModeSelect, ReloadScene, OpenSubScreen, OnCloseSubScreen)
}

void SceneController::OnCreated()
{
    const bool isTextAlone = typeid(*this) == typeid(SceneController); // no derived class calls ScreenReady
    if (isTextAlone && (FindFirst<SceneLoading>() || FindFirst<SceneLoadingIcon>()))
        ScreenReady();
    Ref<LevelController> level = LevelController::ins;
    if (!level)
        return;
    level->EndPlay();
    SongCatalog& songCatalog = *SongCatalog::ins;
    // Where the list may not be updated, needUpdateListSong stays as it is, so a pending update
    // isn't lost.
    if (!songCatalog.CanUpdateListSongInScene(World::Get().ActiveScene()))
        return;
    songCatalog.UpdateListSong();
    songCatalog.needUpdateListSong = false;
}

void SceneController::LoadScene(std::string sceneName)
{
    if (isChangingScene)
        return;
    isChangingScene = true;
    Start(this, PrepareScene(sceneName));
    Start(this, ChangeRoutine(sceneName));
}

Routine SceneController::PrepareScene(std::string sceneName)
{
    co_await NextFrame();
    // `false` keeps the loaded scene from activating until AllowActiveScene permits it.
    loadSceneOperation = LoadSceneAsync(sceneName, false);
}

Routine SceneController::ChangeRoutine(std::string sceneName)
{
    AudioManager2::Instance().PlaySFX("confirmMenu");
    // PrepareScene sets loadSceneOperation one frame after the start, so the waits in here must
    // last longer than that before the operation is used.
    co_await LeaveScreen();
    AllowActiveScene();
    co_await loadSceneOperation;
    StayWithout(sceneName);
}

void SceneController::StayWithout(View sceneName)
{
    if (SceneExists(sceneName))
        return; // another scene load has replaced this one
    SceneLoading::Instance()->EndLoading();
    isChangingScene = false;
}

Routine SceneController::LeaveScreen()
{
    TriggerAll(listTrigger);
    if (delayTimeBeforeLoading > 0)                   // even 0 seconds take a frame, which would show closed panels
        co_await SecondsReal(delayTimeBeforeLoading); // real time, because a paused play can be left too
    SceneLoading::Instance()->StartLoading();
    co_await SecondsReal(GameConfig::ANIM_TIME);
}

void SceneController::AllowActiveScene()
{
    // The callback holds its own share of the operation, so it doesn't have to read the field when
    // the ad has closed.
    LoadAfterAd(this, [load = loadSceneOperation] {
        if (load)
            load->allowActivation = true;
    });
}

void SceneController::ShowAdBefore(bool isMain, std::function<void()> goOn)
{
    AdsManager::ShowBefore(isMain, {this, std::move(goOn)});
}

void SceneController::ChangeScene(std::string sceneName) { engine::LoadScene(sceneName); }

void SceneController::GoToHome() { engine::LoadScene(SCENE_HOME); }
void SceneController::GoToModeSelect() { engine::LoadScene(SCENE_MODE_SELECT()); }
void SceneController::ReloadScene() { engine::LoadScene(World::Get().ActiveScene()); }

void SceneController::OpenSubScreen(std::string name)
{
    if (name.empty())
        name = RememberedSubScreen(World::Get().ActiveScene());
    else
        RememberSubScreen(World::Get().ActiveScene(), name);
    // The name is kept even if no panel bears it. Otherwise the first panel with that name is
    // shown.
    currentSubScreen = name;
    for (const Ref<Object>& panel : subScenes)
        if (panel && panel->name == name)
            return panel->SetActive(true);
}

// Clears only what the next visit would open; the panel's active state and currentSubScreen aren't
// touched.
void SceneController::OnCloseSubScreen() { RememberSubScreen(World::Get().ActiveScene(), ""); }

} // namespace rvx

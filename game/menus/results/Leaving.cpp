// The ways from a result back to the menus.
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/ReturnScene.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

static bool HasFinishedWeek()
{
    return DataTransaction::Instance().IsWin() && !SongRun::ins->IsTryWeek() && SongRun::ins->IsClearWeek();
}

/// If the player has just finished a week, selects the week that it has unlocked.
static void TurnToNextWeek()
{
    if (!HasFinishedWeek())
        return;
    Weeks& weeks = *Weeks::ins;
    const int next = weeks.GetNextWeekCanUnlock(weeks.currentWeek);
    if (weeks.IsWeekUnlocked(ModeChoice::ins->gameMode, next))
        weeks.currentWeek = next;
}

/// Leaves for another scene. If the story has just ended, opens its final scene instead, so that players don't miss it,
/// and returns false. Also returns false if the player has already chosen another way.
bool GameResultSceneController::LeaveFor(std::string scene)
{
    if (!CanLeave() || (HasFinishedWeek() && OpenEndOfStory()))
        return false;
    BeginLeaving();
    LeaveWeek();
    TurnToNextWeek();
    Start(this, GoTo(std::move(scene)));
    return true;
}

static std::string SceneBehindResult() { return SceneAfterPlay(ModeChoice::ins->gameMode); }

void GameResultSceneController::OnBtnHomeClick() { LeaveFor(SceneBehindResult()); }

void GameResultSceneController::GoToPanel(std::string name)
{
    if (LeaveFor(SCENE_MODE_SELECT()))
        ModeSelectController::preSubscene = std::move(name);
}

void GameResultSceneController::GoHome() { Start(this, GoTo(SceneBehindResult())); }

Routine GameResultSceneController::GoTo(std::string scene)
{
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance()->StartLoading();
    co_await Seconds(SceneLoadingIcon::Instance()->AnimTime());
    if (scene != SCENE_EVENT_REGULAR)
        ModeChoice::ins->eventId.clear();
    ShowAdBefore(true, [this, scene] { Start(this, WaitForScene(LoadSceneAsync(scene))); });
}

/// Waits for the next scene. When it is loaded, this routine ends together with the result scene. The last line only
/// runs if the requested scene doesn't exist.
Routine GameResultSceneController::WaitForScene(std::shared_ptr<SceneLoad> load)
{
    co_await load;
    CancelLeaving();
}

/// Called if the requested scene doesn't exist. Removes the loading screen, and lets the player choose again.
void GameResultSceneController::CancelLeaving()
{
    ScreenReady();
    sceneLoadOperation.reset();
    isLeaving = isReplayPress = false;
}

} // namespace rvx

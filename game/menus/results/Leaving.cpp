// From a result back to the menus.
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/levels/WayOut.h"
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

/// Behind a finished week, home shows the one that it has opened.
static void TurnToNextWeek()
{
    if (!HasFinishedWeek())
        return;
    Weeks& weeks = *Weeks::ins;
    const int next = weeks.GetNextWeekCanUnlock(weeks.currentWeek);
    if (weeks.IsWeekUnlocked(ModeChoice::ins->gameMode, next))
        weeks.currentWeek = next;
}

/// Nobody misses the end of the story by leaving from its last song: then it comes first, and this is false.
bool GameResultSceneController::LeaveFor(std::string scene)
{
    if (!CanLeave() || (HasFinishedWeek() && TellEndOfStory()))
        return false;
    BeginLeaving();
    LeaveWeek();
    TurnToNextWeek();
    Start(this, GoTo(std::move(scene)));
    return true;
}

static std::string SceneBehindResult() { return SceneBehindPlay(ModeChoice::ins->gameMode); }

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
    ShowAdBefore(true, [this, scene] { Start(this, Follow(LoadSceneAsync(scene))); });
}

/// The scene that was asked for ends this routine, with all that lives here.
Routine GameResultSceneController::Follow(std::shared_ptr<SceneLoad> load)
{
    co_await load;
    Stay();
}

/// There is no such scene: nobody must be left under an overlay.
void GameResultSceneController::Stay()
{
    ScreenReady();
    sceneLoadOperation.reset();
    isLeaving = isReplayPress = false;
}

} // namespace rvx

#include "game/menus/results/StoryEndController.h"

#include "engine/object/Describe.h"
#include "game/levels/LevelController.h"
#include "game/levels/SubScreens.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(StoryEndController)
{
    BASES(SceneController)
    FIELDS(btnEncore)
    CALLABLE(OnBtnHomeClick, OnBtnEncoreClick)
}

std::string StoryEndController::SceneBehind(const LevelController& levels)
{
    if (levels.IsTryWeek() || !levels.GetNextWeeksCanUnlock(levels.currentWeek).empty())
        return "";
    std::string scene = "End-" + levels.GetWeekIdByWeek(levels.currentWeek);
    return SceneExists(scene) ? scene : "";
}

static ActiveEventFinder::Event Encore() { return LevelController::ins->eventService.FindByType(EventType::REGULAR); }

/// Every way out of here, also by another start of the program, ends before all ways to play: the encore now comes
/// first.
void StoryEndController::OnStarted()
{
    SceneController::OnStarted();
    RememberSubScreen(SCENE_MODE_SELECT(), "");
    btnEncore->SetActive(Encore() != nullptr);
    ScreenReady();
}

void StoryEndController::OnBtnHomeClick() { Leave(SCENE_MODE_SELECT()); }

void StoryEndController::OnBtnEncoreClick()
{
    const ActiveEventFinder::Event event = Encore();
    if (!event)
        return btnEncore->SetActive(false); // it has just ended
    LevelController::ins->eventService.SelectEvent(event->eventId);
    Leave(std::string(SCENE_EVENT_REGULAR));
}

void StoryEndController::Leave(std::string scene)
{
    if (!isChangingScene)
        LevelController::ins->ClearWeek();
    LoadScene(std::move(scene));
}

} // namespace rvx

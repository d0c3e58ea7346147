#include "game/menus/results/StoryEndController.h"

#include "engine/object/Describe.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/SubScreens.h"
#include "game/levels/Weeks.h"
#include "game/menus/results/RVXWeekClear.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(StoryEndController)
{
    BASES(SceneController)
    FIELDS(btnEncore, week)
    CALLABLE(OnBtnHomeClick, OnBtnEncoreClick)
}

static ActiveEventFinder::Event Encore() { return ModeChoice::ins->eventService.FindByType(EventType::REGULAR); }

/// If the program was restarted since the last song, hides the week's scores and coins, because they are lost.
void StoryEndController::OnCreated()
{
    SceneController::OnCreated();
    if (!week || (DataTransaction::Instance().IsWin() && SongRun::ins->IsClearWeek()))
        return;
    week->SetEnabled(false);
    week->txtResult->GetObject().SetActive(false);
    week->coinRewardInfo->GetObject().SetActive(false);
}

/// Marks the end of the story as seen. Also forgets the remembered panel, so that the mode selection opens with all
/// modes, where the event's banner is now the first one.
void StoryEndController::OnStarted()
{
    SceneController::OnStarted();
    IResultReveal::current = this;
    PendingEndOfStory = "";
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
    ModeChoice::ins->eventService.SelectEvent(event->eventId);
    Leave(std::string(SCENE_EVENT_REGULAR));
}

void StoryEndController::Leave(std::string scene)
{
    if (!isChangingScene) {
        Scores::ins->ClearWeek();
        Weeks::ins->currentWeek = WeekToGoOn(); // a server may have added weeks after the end of the story
    }
    LoadScene(std::move(scene));
}

} // namespace rvx

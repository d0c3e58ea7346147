/*
 * Runs the screen of an event around one number, `Weeks::ins->currentWeek`. It counts the finished
 * weeks and is also the index of the week to play next. `OnStarted` loads the event, builds the
 * rows and connects the buttons. A press on the next button first takes the waiting rewards of the
 * last finished week, and only a press without such rewards starts a week. For rows in the old
 * format, `WeekEventItem` calls `ReceiveReward` instead.
 */
#include "game/menus/events/EventController.h"

#include "engine/app/Analytics.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/EventWeeks.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/weeks/WeekButton.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/ScreenReady.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(EventController)
{
    BASES(SceneController)
    FIELDS(tListHolder, gWeekItem, gRewardItem, txtName, btnNext, btnQuit, gRewardReceive, scrollbar)
}

void EventController::OnStarted()
{
    SceneController::OnStarted();
    eventMaster = ModeChoice::ins->eventService.currentEvent;
    ScreenReady();
    if (!eventMaster) {
        LogError("Event data null error");
        return LoadScene(SCENE_MODE_SELECT());
    }
    SongRun::ins->EnterEventMode(); // this also applies a new song list
    weeks = PlayableWeeks(*eventMaster);
    txtName->SetText(Translated(eventMaster->eventName));
    BuildWeekList();
    if (const Ref<WeekButton> next = btnNext->Get<WeekButton>())
        next->ShowWeek(WeekToPlay());
    btnNext->click.Add(this, [this] { OnNextClicked(); });
    btnQuit->click.Add(this, [this] { OnQuitClicked(); });
}

void EventController::BuildWeekList()
{
    const int count = int(weeks.size());
    const int current = Weeks::ins->currentWeek;
    for (int i = 0; i < count; ++i) {
        const EventWeekData& week = weeks[i];
        Instantiate(gWeekItem, tListHolder)->Get<WeekEventRegularItemUI>()->SetData(i, count, week);
        if (week.rewards.empty())
            continue;
        const auto row = Instantiate(gRewardItem, tListHolder)->Get<WeekEventRewardRegularItemUI>();
        row->SetData(eventMaster->eventId, i, count, week);
        // With 2 finished weeks this is the reward row of index 1. The next button needs it to
        // mark those rewards as taken.
        if (current == i + 1)
            currentRewardItem = row;
    }
    if (count == 0)
        return;
    constexpr float ScrollTime = 2;
    // With 1 of 4 weeks finished the list scrolls to 1 - 1 / 4 = 0.75, and after the last week to
    // 0. An empty event has returned above, so `count` can't be 0 here.
    const float place = 1 - float(current) / float(count); // 1 is the top
    Change(
        this, [this] { return scrollbar->VerticalPosition(); }, place, ScrollTime,
        [this](float position) { scrollbar->SetVerticalPosition(position); });
}

// Playing the next week

/// Returns the week after the current one. After the last one, the event begins again.
int EventController::WeekToPlay() const
{
    // In an event of 3 weeks, 2 leads to index 2, and 3 leads back to 0.
    const int next = Weeks::ins->currentWeek;
    return next < int(weeks.size()) ? next : 0;
}

void EventController::OnNextClicked()
{
    // `ReceiveLastWeek` returns true if it has just given rewards. That uses up this press, and
    // the next one starts the week.
    if (isEntering || ReceiveLastWeek())
        return;
    // Stores the wrapped index, so that a new round counts from 0. The rewards of the last week
    // are settled by then, because they were looked up with the old value.
    Weeks::ins->currentWeek = WeekToPlay();
    PlayWeek(Weeks::ins->currentWeek);
}

bool EventController::ReceiveLastWeek()
{
    const size_t cleared = Weeks::ins->currentWeek;
    // With 0 no week is finished yet. A number above the size has no entry in `weeks`.
    if (cleared == 0 || cleared > weeks.size())
        return false;
    const EventWeekData& week = weeks[cleared - 1];
    if (week.rewards.empty() || PlayerDataPrefs::IsEventRewardReceived(eventMaster->eventId, week.weekId))
        return false;
    HandleReceiveReward(eventMaster->eventId, week);
    if (currentRewardItem)
        currentRewardItem->ShowReceived();
    return true;
}

void EventController::PlayWeek(int week)
{
    // An index outside the list gives no songs, so the code after the check below can use
    // `weeks[week]`.
    const SongCatalog::Songs songs =
        size_t(week) < weeks.size() ? SongCatalog::ins->GetWeekSong(weeks[week].weekId) : SongCatalog::Songs();
    if (songs.empty()) {
        LogError("Event {} has no songs in week {}", eventMaster->eventId, week);
        return DownloadSongFailPopup(eventMaster->eventId);
    }
    ModeChoice::ins->SetDifficultyForNextPlay(weeks[week].gameDifficultMode);
    // Set before `EnterWeek` starts, because that routine clears it again if the play can't begin.
    isEntering = true;
    Start(this, EnterWeek(SongRun::ins->SongToStart(songs.front()->week)));
    Analytics::Design(fmt::format("Event:{}:play_week_{}", ModeChoice::ins->eventId, week));
}

Routine EventController::EnterWeek(SongRef song)
{
    const Difficulty difficulty = ModeChoice::ins->gameDifficultMode;
    co_await EnterGameCor(song, GameMode::EventMode, difficulty, false, false, true, {}, true);
    isEntering = false; // the play could not be started
}

void EventController::OnQuitClicked()
{
    SongRun::ins->QuitEventMode();
    LoadScene(SCENE_MODE_SELECT());
}

// Rewards

void EventController::HandleReceiveReward(const std::string& eventId, const EventWeekData& week)
{
    // This is saved together with the rewards.
    PlayerDataPrefs::SetEventRewardReceived(eventId, week.weekId, 1);
    // Event `e1` and week `w2` give the source `event-e1-w2`, so the same week id in another event
    // has a different source.
    const std::string source = "event-" + eventId + "-" + week.weekId;
    RewardSystem::ins()->HandleReceivedRewards(RewardSystem::OnlyOnce(source, week.rewards));
}

void EventController::ReceiveReward(const std::vector<EventReward>& rewards, int week)
{
    AudioManager2::Instance().PlaySFX("confirmMenu");
    gRewardReceive->SetData(rewards);
    gRewardReceive->gNext->SetActive(false);
    gRewardReceive->GetObject().SetActive(true);
    // Claimed while the panel is still open and not after the wait, so the claim doesn't depend on
    // the routine reaching its end.
    SongCatalog::ins->eventSongData->eventData.ClaimWeekRewards(week);
    Start(this, CloseRewardPanel());
    Analytics::Design(fmt::format("Event:{}:receive_reward_week_{}", ModeChoice::ins->eventId, week));
}

Routine EventController::CloseRewardPanel()
{
    co_await Seconds(3);
    gRewardReceive->GetObject().SetActive(false);
    const std::string& ownScene = ModeChoice::ins->eventId; // only events in the old format have one
    LoadScene(SceneExists(ownScene) ? ownScene : std::string(SCENE_EVENT_REGULAR));
}

} // namespace rvx

/*
 * Reveals the finished week step by step in the routine PlayResult: first the singers with the
 * difficulty, then the scores, then the coins, and last either the opening of the next week or the
 * progress of the current one. OnEnabled starts the routine as long as isPlayed is false, and the
 * routine sets isPlayed only at its very end. The figures come from the shared objects Scores,
 * Weeks, SongRun and ModeChoice, so these must still hold the finished week while the routine
 * runs. Opening a week also changes them: it unlocks the week and clears weeksJustOpened.
 */
#include "game/menus/results/RVXWeekClear.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/play/triggers/LogicTrigger.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace rvx {

using namespace engine;

// Seconds. The reveal waits in multiples of this: the first line comes after 3 of them (1.5 s),
// the scores after 4 (2 s) and the coins after 5 (2.5 s).
constexpr float LineTime = 0.5f;

DESCRIBE(RVXWeekClear)
{
    FIELDS(txtResult, gUnlockWeek, txtResult2, btnNext, weekProgressionUI, coinRewardInfo, coinAnimationController)
    RUNTIME(isPlayed)
    CALLABLE(OnBtnHomeClick)
}

void RVXWeekClear::OnEnabled()
{
    IResultReveal::current = this;
    if (!isPlayed)
        Start(this, PlayResult());
}

void RVXWeekClear::OnStarted()
{
    // This must be the same amount that ShowCoins later passes to PlayAnimation, so both read it
    // from Scores.
    if (coinAnimationController)
        coinAnimationController->Announce(Scores::ins->GetCoinBonusWhenClearWeek());
}

static void PlayLineSound() { AudioManager2::Instance().PlaySFX("confirmMenu"); }

/// Returns the names of the week's singers, each only once. Leaves out the teacher of the tutorial, unless it is the
/// only song.
static std::string SingersOf(const SongCatalog::Songs& songs)
{
    std::vector<std::string> singers;
    for (const SongRef& song : songs)
        if ((song->id != Song::TutorialId || songs.size() == 1) && !std::ranges::count(singers, song->singer))
            singers.push_back(song->singer);
    // Translated only now, because duplicates are recognised by the untranslated names. The vector
    // keeps the order of the songs.
    for (std::string& singer : singers)
        singer = ToUpper(Translated(singer));
    return fmt::to_string(fmt::join(singers, ", "));
}

static std::string WeekLine()
{
    const std::string difficulty = ToUpper(NameOf(ModeChoice::ins->gameDifficultMode));
    return fmt::format("{} - {}", SingersOf(SongCatalog::ins->GetWeekSong(Weeks::ins->currentWeek)),
                       Translated(difficulty));
}

static std::string ScoreLine()
{
    const std::string key = ModeChoice::ins->eventId + "week-" + Weeks::ins->GetWeekIdByWeek(Weeks::ins->currentWeek);
    // The stored best may be lower than the score just reached. With 12000 stored and 15000
    // reached, both places show 15000.
    const int best = std::max(PlayerDataPrefs::GetHighScore(ModeChoice::ins->gameMode, key), Scores::ins->weekScore);
    return Format(Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>"),
                  TextUtil::FormatScore(Scores::ins->weekScore), TextUtil::FormatScore(best));
}

static std::string OpenedWeekText(const SongCatalog::Songs& songs)
{
    std::string names;
    for (const SongRef& song : songs)
        names += (names.empty() ? "" : " - ") + song->songName;
    return fmt::format("<color=#FBEF73>{}</color>\n{}", SingersOf(songs), names);
}

Routine RVXWeekClear::PlayResult()
{
    Weeks& weeks = *Weeks::ins;
    const int next = weeks.GetNextWeekCanUnlock(weeks.currentWeek);
    const bool goesOn = !SongRun::ins->IsTryWeek() && !SongCatalog::ins->GetWeekSong(next).empty();
    // A week noted as just opened is presented even if it is already unlocked. Without
    // gUnlockWeek, the shorter ending runs instead.
    const bool isOpening =
        gUnlockWeek && goesOn &&
        (SongRun::ins->IsWeekJustOpened(next) || !weeks.IsWeekUnlocked(ModeChoice::ins->gameMode, next));
    if (btnNext)
        btnNext->SetActive(goesOn);
    txtResult->SetText("");
    co_await Seconds(3 * LineTime);
    PlayLineSound();
    const std::string week = WeekLine();
    txtResult->SetText(week);
    co_await Seconds(LineTime);
    PlayLineSound();
    txtResult->SetText(week + ScoreLine());
    co_await Seconds(LineTime);
    ShowCoins();
    if (isOpening)
        co_await ShowOpenedWeek(next);
    else
        co_await ShowClearedWeek();
    isPlayed = true;
}

/// Shows the coins for the whole week. They were stored when its last song was won, but the balance rises only now.
void RVXWeekClear::ShowCoins()
{
    if (!coinRewardInfo)
        return;
    const int coins = Scores::ins->GetCoinBonusWhenClearWeek();
    Object& panel = coinRewardInfo->GetObject();
    panel.SetActive(coins > 0);
    if (coins < 1)
        return;
    coinRewardInfo->SetInfo(coins, 1);
    if (!coinAnimationController)
        return;
    if (Ref<LogicTrigger> trigger = panel.Get<LogicTrigger>()) {
        // A reveal that starts again also comes through here again. Without the removal, the coins
        // would be animated once for each start.
        trigger->OnEnableEvent.RemoveAll();
        trigger->OnEnableEvent.Add(this, [this, coins] { coinAnimationController->PlayAnimation(coins); });
    }
    coinRewardInfo->OnBoostCoinCallback.RemoveAll();
    coinRewardInfo->OnBoostCoinCallback.Add(this, [this] {
        // The boosted amount is read when the boost happens, not when this callback is added.
        coinAnimationController->Announce(coinRewardInfo->numCoinBoosted);
        coinAnimationController->PlayAnimation(coinRewardInfo->numCoinBoosted);
    });
}

Routine RVXWeekClear::ShowOpenedWeek(int week)
{
    PlayLineSound();
    txtResult2->SetText(OpenedWeekText(SongCatalog::ins->GetWeekSong(week)));
    gUnlockWeek->SetActive(true);
    if (weekProgressionUI) {
        weekProgressionUI->GetObject().SetActive(true);
        co_await Seconds(2 * LineTime);
        weekProgressionUI->ScrollToWeek(Weeks::ins->currentWeek, LineTime);
        co_await Seconds(2 * LineTime);
        weekProgressionUI->PlayAnimUnlockNextWeek();
    }
    // Stands outside the check above, so that the week is unlocked even without a progress view.
    // PlayResult has already made its choice, so clearing the list doesn't affect this reveal.
    Weeks::ins->UnlockWeek(week, ModeChoice::ins->gameMode);
    SongRun::ins->weeksJustOpened.clear();
    co_await Seconds(LineTime);
}

Routine RVXWeekClear::ShowClearedWeek()
{
    if (!weekProgressionUI)
        co_return;
    weekProgressionUI->GetObject().SetActive(true);
    co_await Seconds(2 * LineTime);
    Weeks& weeks = *Weeks::ins;
    if (SongRun::ins->IsTryWeek()) {
        weekProgressionUI->ScrollToWeek(weeks.currentWeek, LineTime);
        co_return;
    }
    // The scroll is given as much time as the wait after it, so that the clear animation starts
    // once the week is reached.
    weekProgressionUI->ScrollToWeek(weeks.currentWeek, 2 * LineTime);
    co_await Seconds(2 * LineTime);
    weekProgressionUI->PlayAnimClearWeek(weeks.currentWeek);
}

void RVXWeekClear::OnBtnHomeClick()
{
    if (GameResultSceneController::ins)
        GameResultSceneController::ins->OnBtnHomeClick();
}

} // namespace rvx

// Steps that the result screen takes once, when it opens.

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/ads/AppOpenAdsManager.h"
#include "game/core/GameClock.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/Age.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/FinishedGameActivity.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/menus/results/RVXGameResult.h"
#include "game/online/GameModeLeaderboards.h"
#include "game/online/PlayerPPManager.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/UiUtil.h"

namespace rvx {

using namespace engine;

DESCRIBE(RVXGameResult)
{
    FIELDS(txtResult, txtScore, txtSongName, gameResultText, accuracyNumberRunning, gNewHighScore, sumOfRun)
    FIELDS(groupLose, groupWin, groupPerfect, groupExcellent, groupGreat, groupGood, groupShit)
    FIELDS(bgmNormal, bgmPerfect, bgmShit, coinRewardInfo, coinAnimationController, banner)
    FIELDS(btnHome, btnNext, btnUnlockAndNext, btnReplay, btnUnlockAndReplay, btnUnlockByCoinAndNext)
    FIELDS(calmReplay, brightReplay)
    FIELDS(btnReplayPractice, txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong)
    FIELDS(txtNext, txtOpenNextSong, txtBuyNextSong)
    FIELDS(buttonLeaderboard, buttonLeaderboardPP, container, songPrefab, landscapeSongPrefab, shootingSongPrefab)
    RUNTIME(isPlayed)
    CALLABLE(OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnReplayPractice, OnClickBtnUnlockAndNext)
    CALLABLE(OnClickBtnUnlockAndReplay, OnClickButtonUnlockByCoinAndNext, OnClickSongLeaderboard, OnClickPPRanking)
}

void RVXGameResult::OnStarted()
{
    DataTransaction& play = DataTransaction::Instance();
    // Lets the scene open without a play before it. The steps below check IsTestCase, so that
    // made-up data earns no coins and posts no score.
    if (play.IsDefault())
        play.InitDataForTestCase();
    AnnounceCoins();
    ShowBanner();
    // Counts the opening of this screen as a shown app-open advertisement, which restarts the time
    // since the last one.
    if (AppOpenAdsManager::ins)
        AppOpenAdsManager::ins->lastTimeShowAppOpenAd = float(Time::RealNow());
    SetupButtons();
    PostModeScore();
    SetupLeaderboards();
    // Without the running number, there is nothing to wait for, so the result group appears
    // immediately. Otherwise OnAccuracyRunFinished shows it.
    if (!accuracyNumberRunning)
        return ShowResultGroup();
    // After a lost song, shows how much of it was played, as the player was told before. The share of hit notes would
    // be a different number.
    const bool isBroken = !play.IsWin() && play.reachedPercent >= 0;
    accuracyNumberRunning->setPrefix(Translated(isBroken ? "COMPLETE" : "HIT WELL") + "\n");
    // A negative reachedPercent means that no share is known, and the hit share is used even after
    // a loss. A song lost at 63 counts from 0 to 63 under "COMPLETE". At 0 percent, startRun calls
    // OnAccuracyRunFinished before it returns.
    const int percent = isBroken ? play.reachedPercent : play.ClearPercent();
    accuracyNumberRunning->startRun(0, percent, accuracyNumberRunning->timeRun, [this] { OnAccuracyRunFinished(); });
}

/// Lets the shown balance rise only when the song's coins fly to it. Those for a finished week fly on the week's own
/// panel.
void RVXGameResult::AnnounceCoins()
{
    const DataTransaction& play = DataTransaction::Instance();
    if (!coinAnimationController || play.IsTestCase())
        return;
    const bool isWeekFinished = play.IsWin() && SongRun::ins->IsClearWeek();
    // Both amounts are announced together: 20 coins for the song and 100 for the week make 120.
    // The week's part is added under the same condition, a win that clears the week.
    coinAnimationController->Announce(play.coinBonus + (isWeekFinished ? Scores::ins->GetCoinBonusWhenClearWeek() : 0));
}

/// Returns the first song of the current week, which stands for the whole week.
static SongRef WeekSong()
{
    // Null if there is no current song or its week has no songs. Callers have to check.
    SongRef song = SongCatalog::ins->GetCurrentSong();
    SongCatalog::Songs songs = song ? SongCatalog::ins->GetWeekSong(song->week) : SongCatalog::Songs();
    return songs.empty() ? nullptr : songs.front();
}

void RVXGameResult::ShowBanner()
{
    SongRef song = WeekSong();
    if (!banner || !song)
        return;
    // The id is set before the banner is activated, so that it is known when the banner starts.
    // The cast is needed because activation goes through the component's object.
    banner->SetBannerId("result-" + song->singer);
    if (Ref<Component> component = banner.As<Component>())
        component->GetObject().SetActive(true);
}

static bool IsTimeToAskForReview()
{
    const DataTransaction& play = DataTransaction::Instance();
    SongRef song = WeekSong();
    // A smaller topPercent is a better result: with a limit of 10, a play in the top 5 passes and
    // one in the top 20 doesn't. The id compared is that of the week's first song, so a week that
    // begins with the tutorial doesn't ask after any of its songs. The null check has to stay in
    // front of it.
    if (play.IsTestCase() || !play.IsWin() || play.topPercent > GameConfig::RATE_APP_TOP_PERCENT || !song ||
        GameConfig::GAME_URL().empty() || song->id == Song::TutorialId)
        return false;
    // Earlier versions stored the date in the format of the device's language. If it can't be read, the player counts
    // as never asked.
    const std::optional<DateTime> last = DateTime::Parse(PlayerDataPrefs::GetLastTimeShowRateGame());
    return HoursSince(last, GameClock::Now()) >= GameConfig::MIN_HOUR_TO_SHOW_RATE_APP;
}

/// Asks the player to rate the game, if it is time for that. Called after everything was revealed, so that the question
/// doesn't cover the result.
void RVXGameResult::AskForReview()
{
    if (!IsTimeToAskForReview())
        return;
    // Stored before the question appears, so that it counts as asked whatever the player answers,
    // even if the app is closed meanwhile.
    PlayerDataPrefs::SetLastTimeShowRateGame(GameClock::Now().Write(DateForm::General));
    auto rate = [] {
        UiUtil::OpenStore();
        CommonPopup::ins()->Hide();
    };
    if (Ref<CommonPopup> popup = CommonPopup::ins())
        popup->Show("", Translated("You play like a star! Do you want to give us some, too?"), Translated("Rate us"),
                    rate, Translated("NO THANKS"), [] { CommonPopup::ins()->Hide(); });
}

void RVXGameResult::PostModeScore()
{
    const DataTransaction& play = DataTransaction::Instance();
    SongRef song = SongCatalog::ins->GetCurrentSong();
    // Scores go to the board of the story mode alone, for songs of week 1 or later, and require a
    // player name.
    if (play.IsTestCase() || ModeChoice::ins->gameMode != GameMode::StoryMode || !song || song->week < 1 ||
        !ApplicationStorageFactory::Instance().PlayerSettingStorage.HasPlayerName())
        return;
    const auto board = GameModeLeaderboardRegistry::Instance().GetSource(ModeChoice::ins->gameMode);
    // A topPercent of 5 is posted in any case. From 6 on, the board must already have entries.
    // What is posted is the result of GetHighScore, not the current score as such.
    if (play.topPercent < 6 || !board->Board().empty())
        board->PostScore(Scores::ins->GetHighScore(Scores::ins->currentScore, song->id));
}

// Leaderboards

static bool HasSongLeaderboard()
{
    // The tutorial has no board. The song is checked for null before its id is read.
    SongRef song = SongCatalog::ins->GetCurrentSong();
    return ISongLeaderboard::current && SongLeaderboards::HasBoards(ModeChoice::ins->gameMode) && song &&
           song->id != Song::TutorialId;
}

void RVXGameResult::SetupLeaderboards()
{
    if (buttonLeaderboard)
        buttonLeaderboard->SetActive(HasSongLeaderboard());
    // The ranking is looked up with `true` so that it is found while its object is inactive.
    // OnClickPPRanking uses the same lookup and activates it.
    if (buttonLeaderboardPP)
        buttonLeaderboardPP->SetActive(PlayerPPManager::IsPPRankingEnabled() &&
                                       GetObject().GetInChildren<IPointsRanking>(true));
}

void RVXGameResult::OnClickSongLeaderboard()
{
    if (ISongLeaderboard::current)
        ISongLeaderboard::current->Show(SongCatalog::ins->GetCurrentSong());
}

void RVXGameResult::OnClickPPRanking()
{
    if (Ref<Component> ranking = GetObject().GetInChildren<IPointsRanking>(true).As<Component>())
        ranking->GetObject().SetActive(true);
}

// After the accuracy was counted up

void RVXGameResult::OnAccuracyRunFinished()
{
    ShowResultGroup();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    Ref<Label> number = accuracyNumberRunning->text;
    // The punch is followed by a scale to 1, so that the number ends at its normal size. The label
    // is captured by value, as the local is gone when the tween completes.
    PunchScale(number, {0.4f, 0.4f, 0}, 0.5f).OnComplete([number] { Scale(number, 1, 0.5f); });
}

void RVXGameResult::ShowResultGroup()
{
    const DataTransaction& play = DataTransaction::Instance();
    // The defaults are those of a lost song. A win replaces them below.
    AudioClipRef music = bgmShit;
    ObjectRef group = groupLose;
    if (play.IsWin()) {
        if (groupWin)
            groupWin->SetActive(true);
        // Without a recorder the accuracy is 0, which selects bgmShit. 95 selects bgmPerfect and
        // 70 bgmNormal; the limits 90 and 50 belong to the better music.
        const float accuracy = play.matchRecorder ? play.matchRecorder->Accuracy : 0;
        music = accuracy >= 90 ? bgmPerfect : accuracy >= 50 ? bgmNormal : bgmShit;
        // Indexed by ratingLevel, so the order and the number of entries must match Rating. The
        // two lowest ratings share a group, as do the two highest: 0 and 1 show groupShit, 4 shows
        // groupExcellent, 5 and 6 show groupPerfect.
        const ObjectRef groups[] = {groupShit,      groupShit,    groupGood,   groupGreat,
                                    groupExcellent, groupPerfect, groupPerfect}; // in the order of Rating
        // Wins in practice or by the bot show groupWin without a rating.
        const bool isRated = !ModeChoice::ins->IsPracticeMode() && !ComingPlay::ins->isBotPlay;
        group = isRated ? groups[size_t(play.ratingLevel)] : nullptr;
    }
    // A music clip that isn't set leaves the current music as it is.
    if (music)
        AudioManager2::Instance().PlayBGMusic(music, true);
    if (group)
        group->SetActive(true);
}

} // namespace rvx

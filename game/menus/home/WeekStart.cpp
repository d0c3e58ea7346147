// The steps from the chosen week of the story to its first song.
#include "engine/app/Analytics.h"
#include "engine/object/Time.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

static SongRef SongToStart() { return SongRun::ins->SongToStart(Weeks::ins->currentWeek); }

static void TellPlay(const SongRef& song) { Analytics::Design("StoryMode:PlaySong:" + song->id); }

// The common way back from a start that failed. Clearing both flags lets the buttons work again,
// and the overlay and music return to their state in the menu. An empty reason shows no message.
void ModeSelectController::CancelStart(View reason)
{
    isEnteringGame = isChangingScene = false;
    SceneLoading::Instance()->EndLoading();
    AudioManager2::Instance().ResumeDefaultBGM();
    if (!reason.empty())
        TellPlayer(reason);
}

void ModeSelectController::OnClickStartStoryMode()
{
    const SongRef song = SongToStart();
    // The flag is only set after all these checks, so a refused press leaves the screen usable.
    if (isEnteringGame || !song || !Weeks::ins->IsWeekUnlocked(ModeChoice::ins->gameMode, Weeks::ins->currentWeek))
        return;
    isEnteringGame = true;
    ComingPlay::ins->timeStartLoadGame = float(Time::RealNow());
    Start(this, EnterStoryWeek(song));
}

Routine ModeSelectController::EnterStoryWeek(SongRef song)
{
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SceneLoading::Instance()->StartLoading();
    TellPlay(song);
    ModeChoice& mode = *ModeChoice::ins;
    // The song's own difficulty may differ from the general choice. It has to be set before the
    // next call, which reads gameDifficultMode as an argument.
    mode.SetDifficultyForNextPlay(SongRun::ins->DifficultyOf(*song));
    co_await EnterGameCor(song, mode.gameMode, mode.gameDifficultMode, false, false, true);
    // Puts the general choice back, so that the failed start doesn't change the difficulty of
    // later plays.
    mode.RestoreDifficulty();
    CancelStart(""); // the play could not be started, otherwise this scene would be destroyed
}

void ModeSelectController::OnClickTryWeekWithAds()
{
    const SongRef song = SongToStart();
    // The song is tested first: if there is none, the exchange isn't reached and the flag doesn't
    // stay set.
    if (!song || std::exchange(isEnteringGame, true))
        return;
    Start(this, TryWeekWithAdsRoutine(song));
    AnalyticsHub::Instance().NavigationMenuEvents->OnClick("Unlock week");
}

/// Unlocks the week after its advertisement, which is shown while the play is prepared. Does so at once, so that the
/// player keeps the week even if the program ends now.
static void UnlockWatchedWeek()
{
    const char* event = ModeChoice::ins->gameMode == GameMode::StoryModeNoteUp ? "WeekSelect:NoteUpUnlockWeek:"
                                                                               : "WeekSelect:UnlockWeek:";
    Weeks& weeks = *Weeks::ins;
    Analytics::Design(event + std::to_string(weeks.currentWeek));
    weeks.UnlockWeek(weeks.currentWeek, ModeChoice::ins->gameMode);
    RememberWeekToGoOn(weeks.currentWeek);
}

Routine ModeSelectController::TryWeekWithAdsRoutine(SongRef song)
{
    struct State {
        bool isShowAds = false, isCloseAds = false, isPrepared = false;
        bool isUnwatched = false; ///< without an advertisement, the week stays locked
    };
    // Shared with the callbacks, which can then still use it after this routine has returned.
    auto state = std::make_shared<State>();
    AudioManager2::Instance().StopBGM();
    SceneLoading::Instance()->StartLoading();

    // Ends the attempt when no advertisement was watched. Setting isCloseAds ends the wait below,
    // and isUnwatched makes the routine stop there instead of entering the play.
    auto stay = [this, state](View reason) {
        state->isCloseAds = state->isUnwatched = true;
        SceneLoading::Instance()->OnClickSkip(); // the song may still be downloading
        CancelStart(reason);
    };
    auto showAd = [this, state, stay](float progress) {
        // Progress is reported repeatedly, but the advertisement is requested once. A value of
        // 0.005 returns before the exchange, 0.02 sets the flag and goes on, and 0.5 finds it set.
        if (progress < 0.01f || std::exchange(state->isShowAds, true))
            return;
        OwnedCall fail{this, [stay] { stay("No ads or network is not available, please try again later"); }};
        if (!AdsManager::ins)
            return fail();
        AdsManager::ins->ShowRewardedAd({this,
                                         [state] {
                                             state->isCloseAds = true;
                                             UnlockWatchedWeek();
                                         }},
                                        fail, {this, [stay] { stay("This ad is skipped"); }}, true);
    };
    OwnedCall onPrepared{this, [state] { state->isPrepared = true; }};
    std::function<void(float)> onProgress = showAd;
    // Here the play is only prepared. Leave changes the scene further down, once the advertisement
    // is over.
    co_await EnterGameCor(song, ModeChoice::ins->gameMode, ModeChoice::ins->gameDifficultMode, false, false, false,
                          onPrepared, false, onProgress);
    auto isClosed = [state] { return state->isCloseAds; };
    // If the progress never reached 0.01, no advertisement was requested, and waiting for its end
    // would last forever.
    if (state->isShowAds)
        co_await Until(isClosed);
    // Tested before isPrepared, because the callback has already cancelled the start and given its
    // reason.
    if (state->isUnwatched)
        co_return;
    // If the advertisement was watched, the week stays unlocked even though this play doesn't
    // start.
    if (!state->isPrepared) { // the song could not be downloaded, and the player was told
        CancelStart("");
        co_return;
    }
    TellPlay(song);
    Leave(SongRun::ins->GetSceneGameName());
}

} // namespace rvx

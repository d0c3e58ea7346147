#include "game/modes/challenge/ChallengePlay.h"

#include "engine/base/Settings.h"
#include "game/data/ByDifficulty.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/ModeChoice.h"
#include "game/modes/challenge/ChallengeEventHandler.h"
#include "game/play/ending/Leaving.h"
#include "game/play/ending/LostPlay.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

void ChallengeRun::PushChallengeProgress()
{
    play.FillGameResult();
    GameActivityCenter::Instance().PushActivity(std::make_shared<ChallengeGameActivity>(play.CurrentGameActivity()));
}

void ChallengeRun::Handle(IGameActivity& activity)
{
    DataTransaction& handed = DataTransaction::Instance();
    if (auto* broken = dynamic_cast<ChallengeEventCommand*>(&activity)) {
        if (!IsOfPresentPlay(broken->record))
            return;
        DebugLog::Log("Broke Challenge!!!");
        play.PauseGame();
        handed.onBrokeChallengeContext =
            std::make_shared<FinishedGameContextFilterInput>(broken->record, broken->challenge);
        play.GoToResultScreen(PlayResult::CHALLENGE_BROKEN);
    } else if (auto* finished = dynamic_cast<FinishedSongActivity*>(&activity)) {
        if (IsOfPresentPlay(finished->record))
            handed.onFinishedSongActivity = std::make_shared<FinishedSongActivity>(*finished);
    }
}

/// Records that the challenge failed. Does nothing and returns false if the play isn't lost, or if the player was
/// already revived or has given up.
bool ChallengeRun::BeginGameOver()
{
    if (!play.lostPlay.IsLossUndecided())
        return false;
    play.RecordChallengeFailure();
    DataTransaction::Instance().onFinishedSongActivity =
        std::make_shared<FinishedSongActivity>(play.CurrentGameActivity());
    return true;
}

void ChallengeRun::GoToChallengeResult(PlayResult result)
{
    if (!play.leaving.BeginLeaving())
        return;
    play.RecordGameResult(result);
    play.LoadScene(std::string(SceneNames::SCENE_CHALLENGE_GAME_RESULT));
}

/// Passes the finished song to its handlers before granting coins, because the coins depend on whether the challenge
/// was met.
void ChallengeRun::Record(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    handed.gameResult = result;
    if (std::exchange(play.songEnd.isRecorded, true))
        return;
    handed.reachedPercent = MusicTimeBar::ReachedPercent(play.musicController);
    play.songEnd.KeepSinger(handed);
    if (result == PlayResult::WIN)
        play.RecordFinishedGame();
    if (result != PlayResult::CHALLENGE_BROKEN) // if the challenge is broken, HandOut is already running
        GameActivityCenter::Instance().HandOut();
    play.GrantSongCoins(result);
    StoredSettings().Save(); // stores everything together, before the result is shown
}

/// Returns the coins for the song, or 0 if the challenge wasn't met. Singers don't multiply these coins.
int ChallengeRun::CoinBonus(PlayResult result)
{
    DataTransaction& handed = DataTransaction::Instance();
    handed.xCoinTimes = 1;
    const ChallengeAchievementRef& task = BaseChallenge::PlayingChallengeAchievement;
    if (result != PlayResult::WIN || !task || !task->Check(*handed.onFinishedSongActivity))
        return 0;
    return play.songEnd.CoinsOfSong();
}

int ChallengeRun::DefaultCoinBonus(Difficulty difficulty)
{
    return ByDifficulty(
        difficulty, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE,
        GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD, GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL);
}

void ChallengeRun::LeaveForModeSelect()
{
    if (!play.leaving.BeginLeaving())
        return;
    AudioManager2::Instance().StopBGM();
    SceneLoading::Instance()->StartLoading();
    SongEnd::ShowBanner();
    Start(&play, LeaveRoutine());
}

Routine ChallengeRun::LeaveRoutine()
{
    co_await SecondsReal(GameConfig::ANIM_TIME);
    const std::string& event = ModeChoice::ins->eventId;
    const std::string target = event.empty() ? SceneNames::SCENE_MODE_SELECT() : event;
    play.ShowAdBefore(true, [target] { engine::LoadScene(target); });
}

} // namespace rvx

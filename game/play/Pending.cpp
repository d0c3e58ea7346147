/// Harmless answers for what isn't built yet. Whoever defines an operation removes it here; the file goes when it is
/// empty.
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

// Spawning.cpp
void GameController::DisableTouchAndMissNoteEvents() {}

// Seeking.cpp
void GameController::DebugSkipToNextEvent() {}

// Feedback.cpp
void GameController::PlayTouchAnim(int, bool) {}
void GameController::PlayTouchAnimMiss(int, bool) {}
void GameController::StartLoopTouchAnim(int, bool) {}
void GameController::StopLoopTouchAnime(int, bool) {}

// Revival.cpp, GameOver.cpp
void GameController::PreGameOver() {}
void GameController::StartPreGameOverAnimation() {}
void GameController::OnPreGameOverFinished() {}
void GameController::CheckAndShowRevivalPopup() {}
void GameController::Revival(bool) {}
void GameController::ResumeAfterRevival() {}
void GameController::ResumeAfterReward() {}
void GameController::ResumeGameAndGetReward() {}
void GameController::DebugGameOver() {}
void GameController::StartLoseSequence() {}
Routine GameController::PlayLoseAnimations() { co_return; }
void GameController::FinishLoseSequence() {}
void GameController::ShowGameOver() {}
void GameController::gameOver() {}

// SongEnd.cpp
void GameController::EndSong() {}
Routine GameController::PlayEndAnimations() { co_return; }
void GameController::FinishSongEnd() {}
void GameController::GoToWinResult() {}
void GameController::GoToResultScreen(PlayResult) {}
void GameController::RecordGameResult(PlayResult) {}
void GameController::FillGameResult() {}
void GameController::RecordFinishedGame() {}
void GameController::PushFinishedGameActivity() {}
void GameController::RecordChallengeFailure() {}
int GameController::GetRatingLevel(int, std::string_view, bool, bool, bool) { return {}; }
void GameController::GrantSongCoins(PlayResult) {}
int GameController::GetSongCoinBonus(PlayResult) { return {}; }
int GameController::GetDefaultCoinBonus(Difficulty) { return {}; }
void GameController::GrantSongItemRewards(PlayResult) {}
void GameController::SubmitPlayerPP(PlayResult) {}
float GameController::GetMaxSpeedRatio() { return {}; }
void GameController::LogSongCompleteEvent() {}

// Leaving.cpp
void GameController::NextLevel() {}
void GameController::PreviousLevel() {}
void GameController::ReplayLevel() {}
Routine GameController::ReloadPlaySceneRoutine() { co_return; }
void GameController::StartLoadNextLevel() {}
void GameController::AllowActiveScene() {}
void GameController::GoToHome() {}
Routine GameController::GoToHomeRoutine() { co_return; }
void GameController::OnBtnNextClick() {}
void GameController::OnBtnClearWeekClick() {}
void GameController::DebugNextGame(int) {}
void GameController::replay() {}
void GameController::ResetPlay() {}
void GameController::ResetNoteState(bool) {}

} // namespace rvx

/// Harmless answers for what isn't built yet. Whoever defines an operation removes it here; the file goes when it is
/// empty.
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

// GameController.cpp
void GameController::ReloadScene() {}
void GameController::UnloadUnusedAssets() {}

// StartUp.cpp
void GameController::initGame(SongRef, std::string, int) {}
void GameController::LoadConfig() {}
void GameController::LoadNoteTimeDelayConfig() {}
MatchRecord GameController::CreateGameActivity(std::string, int, std::string, Difficulty) { return {}; }
Routine GameController::PrepareLevel(SongRef) { co_return; }
void GameController::OnMapNotFound(const SongRef&) {}
void GameController::PrepareNoteSortingOrder(Ref<LevelData>) {}
void GameController::ApplyCharacterSwap(SongRef) {}
void GameController::ApplyDifficultyConfig(Difficulty) {}
void GameController::PreloadPools() {}
void GameController::SetUpStartAnimations() {}
void GameController::ClearStoryAnimations() {}
Routine GameController::PlayStartAnimations() { co_return; }
void GameController::OnStartAnimationsFinished() {}
void GameController::DestroyStartAnimations() {}

// Layout.cpp
void GameController::FitCameras() {}
void GameController::OnCameraSizeChanged(float, float) {}
void GameController::SetUpMapLayers() {}
void GameController::CalculateDistanceMoving() {}
void GameController::RefreshTapAreaPosition() {}

// Cosmetics.cpp
Routine GameController::LoadCountDownIntro(MapRef) { co_return; }
Routine GameController::LoadCustomTouchEffect() { co_return; }
Routine GameController::LoadCustomHealthBar(MapRef) { co_return; }
Routine GameController::LoadCustomComboText(MapRef) { co_return; }
Routine GameController::LoadComboTextEachTurn() { co_return; }
void GameController::SetUpTimeBar() {}
Routine GameController::PreloadVideos() { co_return; }

// Cast.cpp
Routine GameController::LoadMyPlayer(MapRef) { co_return; }
Routine GameController::LoadGFPlayer(MapRef) { co_return; }
Routine GameController::LoadOPPlayer(MapRef) { co_return; }
void GameController::AddTick(MapRef) {}
void GameController::RemoveTick(MapRef) {}

// Countdown.cpp
void GameController::startGame(int) {}
Routine GameController::StartCountdown(bool) { co_return; }
Routine GameController::CountdownRoutine(float, bool) { co_return; }
Routine GameController::PlayIntroZoom() { co_return; }
void GameController::OnMusicStarted() {}

// Movement.cpp
float GameController::GetSongPosition() { return {}; }
void GameController::UpdateSpawnHorizon() {}
void GameController::MoveNoteContainer() {}
void GameController::RelayoutNotes() {}
void GameController::RefreshNotePositions() {}
Vec3 GameController::GetBoxesContainerPosition(bool) { return {}; }
float GameController::GetStartSpeed() { return {}; }
void GameController::resetSpeed() {}
void GameController::ChangeSpeed(float) {}
void GameController::ChangeScrollSpeed(float, float) {}
void GameController::AddScrollSpeed(float, float) {}
float GameController::GetSpeedRate() const { return {}; }
bool GameController::changeGameSpeed(float) { return {}; }
void GameController::UpdateMapSize() {}
void GameController::SetMapZoom(float, float) {}

// Spawning.cpp
void GameController::SpawnNotes() {}
GameController::NoteRef GameController::CreateNote(const BoxRef&, float, float, float, bool, int, const std::string&,
                                                   int, bool)
{
    return {};
}
GameController::ObjectRef GameController::TakeNoteObject(float, int, const std::string&, bool) { return {}; }
GameObjectPool& GameController::GetPoolGameObject(const std::string&, bool) { return boxSquarePool; }
GameController::LanePoint GameController::GetLaneSpawnPoint(int, bool, bool) { return {}; }
float GameController::GetPlacementTimeOffset() { return {}; }
GameController::ObjectRef GameController::GetBoxsContainer(bool) { return {}; }
const GameController::Objects& GameController::GetDefaultBoxPos(bool, bool)
{
    static Objects none;
    return none;
}
bool GameController::IsHasNoteDownToUp() { return {}; }
void GameController::countBoxPass(bool) {}
void GameController::DisableTouchAndMissNoteEvents() {}

// TapAreas.cpp, NoteTheme.cpp
float GameController::CalculateTapAreaPositionY() { return {}; }
void GameController::LoadTapAreaPositionConfig() {}
void GameController::UpdateTapAreaPosition(float) {}
void GameController::ChangeTapArea(ObjectRef) {}
void GameController::SetTapAreaTransparent() {}
void GameController::ResetTapAreaRenderLayer() {}
bool GameController::UsesSecondTapArea() { return {}; }
Routine GameController::LoadNoteTheme() { co_return; }
void GameController::UseTapAreaAsPerfectArea() {}

// Pause.cpp
void GameController::PauseGame() {}
void GameController::ResumeGame() {}
void GameController::PauseTutorial() {}
void GameController::ResumeTutorial() {}
void GameController::OnAudioOutputChanged(bool) {}
void GameController::OnAudioChangeConfirmed() {}

// Seeking.cpp
void GameController::SeekToTime(float) {}
void GameController::SkipTime(float) {}
void GameController::DebugSkipTime(float) {}
void GameController::DebugSkipTimeStatic(float) {}
void GameController::DebugSkipToNextEvent() {}

// Feedback.cpp
void GameController::PlayTouchAnim(int, bool) {}
void GameController::PlayTouchAnimMiss(int, bool) {}
void GameController::StartLoopTouchAnim(int, bool) {}
void GameController::StopLoopTouchAnime(int, bool) {}

// StageAnimations.cpp
Routine GameController::PlayAnimationObject(ObjectRef) { co_return; }
void GameController::SkipAnimation() {}
void GameController::SkipAnimationOld() {}
Routine GameController::PlayRemainingAnimations() { co_return; }

// Revival.cpp, GameOver.cpp
void GameController::PreGameOver() {}
void GameController::StartPreGameOverAnimation() {}
void GameController::OnPreGameOverFinished() {}
void GameController::CheckAndShowRevivalPopup() {}
void GameController::Revival(bool) {}
void GameController::ResumeAfterRevival() {}
void GameController::ResumeAfterReward() {}
void GameController::RewindNotesAfterRollback() {}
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

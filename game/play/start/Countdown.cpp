// The one way into a play, at its start as after a pause or a revival: count down, let the notes travel, start the
// music.
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/IStageVideo.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

void GameController::startGame(int mode)
{
    constexpr int MusicMayBeLoading = 2;
    if (!canStartGame || (mode != MusicMayBeLoading && !musicController->CanStartGame()) ||
        gameState == GameState::PRE_GAME_OVER)
        return;
    isGameStarted = true;
    if (mode > 0)
        musicController->SetCanGenerateNextNote(true);
    if (gameState == GameState::PAUSE)
        return; // whoever ends the pause counts down
    gameState = GameState::PREPARING;
    Start(this, StartCountdown(false));
}

Routine GameController::StartCountdown(bool isPause)
{
    co_await EndOfFrame();
    constexpr float Length = 2; // seconds, with the notes' way to the tap area
    Stop(countdownRoutine);
    countdownRoutine = Start(this, CountdownRoutine(isPause ? Length : std::abs(Length - timeMoving), isPause));
    gameUI->StartGameCount();
    Start(this, PlayIntroZoom());
}

Routine GameController::CountdownRoutine(float seconds, bool isPause)
{
    co_await Seconds(seconds);
    if (!isPreparing())
        co_return;
    gameUI->EndAnimation();
    if (!isMapReady)
        co_await Until([this] { return isMapReady; });
    if (!isPreparing())
        co_return;
    gameState = GameState::PLAYING;
    if (!isPause) {
        timeUntilMusicStart = timeMoving;
        currentTimeMusic = timeWaitBeforStart;
    }
    // A hint of the tutorial may hold the notes on their way.
    if (timeUntilMusicStart > 0)
        co_await Until(
            [this] { return timeUntilMusicStart <= 0 || !(isPlaying() || gameState == GameState::PAUSE_TUTORIAL); });
    if (!isPlaying())
        co_return;
    musicController->PlayMusic();
    OnMusicStarted();
    countdownRoutine.reset();
}

Routine GameController::PlayIntroZoom()
{
    if (introZoomPlayed)
        co_return;
    introZoomPlayed = isFocusLocked = true;
    SetCameraZoom(1.4f, 0, Ease::Linear);
    co_await EndOfFrame();
    const float twoAndAHalfBeats = 150 / float(musicController->bpm);
    SetCameraZoom(1, twoAndAHalfBeats, Ease::Linear);
    co_await Seconds(twoAndAHalfBeats);
    isFocusLocked = false;
}

void GameController::OnMusicStarted()
{
    if (ILuckyItems::current && std::exchange(BoostEffectState::isDuzorAvozBoost, false))
        ILuckyItems::current->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
    for (const Ref<IStageVideo>& video : mapData->GetObject().AllInChildren<IStageVideo>(true))
        if (video->HasStarted())
            video->Play();
    RestoreAnimators();
    onGameStart.Raise();
}

} // namespace rvx

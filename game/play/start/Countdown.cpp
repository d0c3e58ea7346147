// Starts the song and continues it after a pause or a revival: counts down, lets the notes move, then starts the music.
#include "game/play/start/Countdown.h"

#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/flow/Pausing.h"
#include "game/play/flow/PlayState.h"
#include "game/play/hud/GameUI.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/LuckyItems.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

void GameController::startGame(int mode)
{
    constexpr int MusicMayBeLoading = 2;
    if (!canStartGame || (mode != MusicMayBeLoading && !musicController->CanStartGame()) ||
        State() == GameState::PRE_GAME_OVER)
        return;
    isGameStarted = true;
    if (mode > 0)
        musicController->SetCanGenerateNextNote(true);
    if (state.GetReady())
        countdown.Begin(false);
}

void Countdown::Begin(bool isPause)
{
    Stop(countdownRoutine);
    countdownRoutine = Start(&play, StartCountdown(isPause));
}

Routine Countdown::StartCountdown(bool isPause)
{
    co_await EndOfFrame();
    constexpr float Length = 2; // seconds; at the start of the song including the notes' way to the tap area
    const float wait = isPause ? Length : std::abs(Length - play.timeMoving);
    const float travel = isPause ? std::max(0.0f, play.timeUntilMusicStart) : play.timeMoving;
    play.gameUI->StartGameCount(wait + travel);
    Start(&play, play.PlayIntroZoom());
    co_await CountdownRoutine(wait, isPause);
}

void Countdown::BreakOff()
{
    Stop(countdownRoutine);
    if (play.gameUI)
        play.gameUI->StopGameCount();
}

Routine Countdown::CountdownRoutine(float seconds, bool isPause)
{
    co_await Seconds(seconds);
    if (!play.isPreparing())
        co_return;
    play.gameUI->EndAnimation();
    if (!play.isMapReady)
        co_await Until([this] { return play.isMapReady; });
    if (!play.state.Begin())
        co_return;
    play.touching.OnNotesResumed();
    if (!isPause) {
        play.timeUntilMusicStart = play.timeMoving;
        play.currentTimeMusic = GameController::timeWaitBeforStart;
    }
    // The notes may be stopped on their way by a hint of the tutorial.
    if (play.timeUntilMusicStart > 0)
        co_await Until(
            [this] { return !play.IsHintWaiting() && (play.timeUntilMusicStart <= 0 || !play.isPlaying()); });
    if (!play.isPlaying())
        co_return;
    play.musicController->PlayMusic();
    play.OnMusicStarted();
}

Routine GameController::PlayIntroZoom()
{
    if (countdown.introZoomPlayed)
        co_return;
    countdown.introZoomPlayed = isFocusLocked = true;
    const float zoom = cameraWork.StageZoom(); // not the usual zoom, because the song may begin in its middle
    cameraWork.SetCameraZoom(zoom * 1.4f, 0, Ease::Linear);
    co_await EndOfFrame();
    const float twoAndAHalfBeats = 150 / float(musicController->bpm);
    cameraWork.SetCameraZoom(zoom, twoAndAHalfBeats, Ease::Linear);
    co_await Seconds(twoAndAHalfBeats);
    isFocusLocked = false;
}

void GameController::OnMusicStarted()
{
    bool hasChosenStar = BoostEffectState::isDuzorAvozBoost && BoostEffectState::Works(BoostItemType::DuzorAvoz);
    BoostEffectState::UseUp();
    if (ILuckyItems::current)
        for (bool* isStarDue : {&hasChosenStar, &countdown.bringsStar})
            if (std::exchange(*isStarDue, false))
                ILuckyItems::current->GenerateLuckyItem(LuckyItemType::DuzorAvozItemBoost);
    pausing.PlayStageVideos();
    pausing.RestoreAnimators();
    onGameStart.Raise();
}

} // namespace rvx

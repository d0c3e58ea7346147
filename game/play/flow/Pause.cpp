// Pauses and continues the play. The notes only move in the state PLAYING.
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/object/Time.h"
#include "game/ads/AdsManager.h"
#include "game/core/AppUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/play/GameController.h"
#include "game/play/field/Movement.h"
#include "game/play/flow/Pausing.h"
#include "game/play/flow/PlayState.h"
#include "game/play/flow/Seeking.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/start/Countdown.h"
#include "game/play/video/YoutubeVideoPlayer.h"
#include "game/stage/IntroData.h"
#include "game/stage/MapData.h"
#include "game/ui/dialogs/CommonPopup.h"

#include <algorithm>

namespace rvx {

using namespace engine;

void GameController::PauseGame()
{
    if (!state.Pause() || !mapData)
        return;
    for (const Ref<Animated>& figure : mapData->GetObject().AllInChildren<Animated>(true)) {
        if (figure->GetObject().GetInParents<IntroData>()) // the countdown, which runs before the stage goes on
            continue;
        pausing.pausedAnimatorSpeeds.try_emplace(figure->InstanceId(), figure->speed);
        figure->speed = 0;
    }
}

void GameController::ResumeGame()
{
    if (!state.EndPause())
        return;
    if (State() == GameState::PAUSE_TUTORIAL)
        return pausing.RestoreAnimators();
    if (isGameStarted) {
        countdown.Begin(currentTimeMusic > 0);
    } else {
        pausing.RestoreAnimators(); // a dialog before the song may still be open
        startGame(1);
    }
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(false);
}

bool Pausing::TakeLastPresses()
{
    if (!play.isPlaying() || !play.TakesTouches() || playedFrame == Time::FrameCount())
        return true;
    playedFrame = Time::FrameCount();
    play.PlayFrame();
    play.HandleTouch();
    return play.isPlaying() || play.State() == GameState::PAUSE_TUTORIAL;
}

float Pausing::PlaceToWait(const BoxBase& note) const
{
    return findPlaceToWait && !note.isTouched ? findPlaceToWait(note) : Nowhere;
}

void Pausing::WaitFor(NoteRef note)
{
    constexpr float UsualFrame = 0.05f; // seconds; for shorter delays the music isn't rewound
    play.PauseTutorial();
    play.movement.RefreshNotePositions(); // judging a touch may have moved the positions back
    if (const float late = (note->DistanceBeyondTapArea() - PlaceToWait(*note)) / play.boxSpeed; late > UsualFrame)
        play.seeking.GoBack(late);
    onWait(note);
}

void Pausing::PausePlayAndTime()
{
    // After a long frame some presses arrive late, when the play no longer handles them. Rewinds the song by that time,
    // so that their notes come again.
    if (const double untold = Time::RealNow() - Input::Get().KnownUntil(); untold > 0 && play.isPlaying())
        play.seeking.GoBack(float(untold) * play.gameSpeed);
    play.PauseGame();
    Time::SetScale(0);
}

void Pausing::PauseStageVideos()
{
    if (!play.mapData)
        return;
    for (const Ref<YoutubeVideoPlayer>& video : play.mapData->GetObject().AllInChildren<YoutubeVideoPlayer>())
        video->Pause();
    for (const Ref<VideoPlayer>& video : play.mapData->GetObject().AllInChildren<VideoPlayer>())
        video->Pause();
}

/// Continues the videos that haven't ended. Of the streamed videos, only continues the one that was playing.
void Pausing::PlayStageVideos()
{
    Object& stage = play.mapData->GetObject();
    const std::vector<Ref<YoutubeVideoPlayer>> streams = stage.AllInChildren<YoutubeVideoPlayer>();
    if (auto played = std::ranges::find_if(streams, [](auto& stream) { return stream->isPlayed; });
        played != streams.end())
        (*played)->Play();
    for (const Ref<VideoPlayer>& video : stage.AllInChildren<VideoPlayer>())
        if (!video->HasEnded() && !video->Get<YoutubeVideoPlayer>())
            video->Play();
}

void Pausing::RestoreAnimators()
{
    if (!play.mapData || pausedAnimatorSpeeds.empty())
        return;
    for (const Ref<Animated>& figure : play.mapData->GetObject().AllInChildren<Animated>(true))
        if (auto paused = pausedAnimatorSpeeds.find(figure->InstanceId()); paused != pausedAnimatorSpeeds.end())
            figure->speed = paused->second;
}

void Pausing::ShowStage(bool isShown)
{
    if (!play.mapData)
        return;
    if (!isShown)
        hiddenAt = play.GetSongPosition();
    play.mapData->GetObject().SetActive(isShown);
    if (isShown && play.GetSongPosition() != hiddenAt) // music of the stage itself loses its position
        play.musicController->SetTimePlayMusic(hiddenAt);
}

/// Sets the singer back to the idle pose after one beat. Otherwise a singer who has just missed a note would keep that
/// pose until the song goes on.
void GameController::PauseTutorial()
{
    if (!state.WaitForPress())
        return;
    CallLater(this, 60 / float(musicController->bpm), [this] {
        const CharacterRef singer = mapData->CurrentMyPlayer();
        if (singer && State() == GameState::PAUSE_TUTORIAL)
            singer->Idle(musicController->bpm);
    });
}

void GameController::ResumeTutorial()
{
    if (!state.GoOn())
        return;
    LoadNoteTimeDelayConfig(); // the player may have changed the delay in the meantime
    movement.UpdateBoxPosition(0);
    touching.OnNotesResumed();
    if (timeUntilMusicStart <= 0)
        musicController->PlayMusic();
}

/// Called when the audio output has changed, for example because headphones were connected. Interrupts a running play
/// or countdown, and starts a new countdown when the player has confirmed. If the play is paused anyway, only applies
/// the delay of the new output.
void GameController::OnAudioOutputChanged(bool)
{
    LoadNoteTimeDelayConfig();
    if (isMapReady)
        movement.UpdateBoxPosition(0);
    const bool isCountingDown = isPreparing() && isGameStarted;
    if (!isPlaying() && !isCountingDown)
        return;
    state.GetReady();
    if (!isCountingDown) // a change is often reported twice
        seeking.RewindMusic();
    seeking.RewindNotesAfterRollback();
    const char* news = AppUtils::LacksSound()
                           ? "There is no sound output. The game is heard as soon as one is connected."
                           : "You have just changed audio device output, please wait a moment to continue";
    if (Ref<CommonPopup> popup = CommonPopup::ins())
        popup->Show("", Translated(news), Translated("OK"), {this, [this] { pausing.OnAudioChangeConfirmed(); }},
                    false);
    else
        pausing.OnAudioChangeConfirmed();
}

void Pausing::OnAudioChangeConfirmed()
{
    if (Ref<CommonPopup> popup = CommonPopup::ins())
        popup->Hide();
    play.startGame(0);
}

} // namespace rvx

// Holds the play and lets it go on. Nothing moves while the state isn't PLAYING and the music stands.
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
        if (figure->GetObject().GetInParents<IntroData>()) // counts down before the stage goes on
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
        pausing.RestoreAnimators(); // somebody may still talk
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
    play.movement.UpdateSpawnHorizon();
    play.MoveNoteContainer();
    play.HandleTouch();
    return play.isPlaying() || play.State() == GameState::PAUSE_TUTORIAL;
}

float Pausing::PlaceToWait(const BoxBase& note) const
{
    return findPlaceToWait && !note.isTouched ? findPlaceToWait(note) : Nowhere;
}

void Pausing::WaitFor(NoteRef note)
{
    constexpr float UsualFrame = 0.05f; // seconds: for less the music doesn't jump
    play.PauseTutorial();
    play.movement.RefreshNotePositions(); // a finger may just be judged by where they were
    if (const float late = (note->WayOfLine() - PlaceToWait(*note)) / play.boxSpeed; late > UsualFrame)
        play.seeking.GoBack(late);
    onWait(note);
}

void Pausing::StandStill()
{
    // Behind a long frame some presses are told later, when nobody listens: what they were meant for comes once more.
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

/// Of those that are streamed only the one that was under way. What has come to its end doesn't begin anew.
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
    if (isShown && play.GetSongPosition() != hiddenAt) // the stage itself plays the music
        play.musicController->SetTimePlayMusic(hiddenAt);
}

/// The next beat, with which who has just missed looks up again, comes only when the song goes on.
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
    LoadNoteTimeDelayConfig(); // it may have changed meanwhile
    movement.UpdateBoxPosition(0);
    touching.OnNotesGoOn();
    if (timeUntilMusicStart <= 0)
        musicController->PlayMusic();
}

/// Headphones came or went: the player has to get ready again. A play that stands anyway only keeps its music silent.
void GameController::OnAudioOutputChanged(bool)
{
    LoadNoteTimeDelayConfig();
    if (isMapReady)
        movement.UpdateBoxPosition(0);
    const bool isCountingDown = isPreparing() && isGameStarted;
    if (!isPlaying() && !isCountingDown)
        return;
    state.GetReady();
    if (!isCountingDown) // a change is often told twice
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

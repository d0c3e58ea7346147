/*
 * Runs a film as a MusicPlayer that becomes ready through callbacks. Load resets the flags and
 * prepares the film. Once prepared, the film jumps to its first used second, and the end of that
 * jump starts the play if Play was called meanwhile. For a song, a timer also runs, and if the
 * film isn't prepared by then, the song's own files take over. With isVideoOnly, the base player
 * is driven along with the film and supplies time, length and end.
 */
#include "game/play/video/YoutubeVideoPlayer.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/core/SetShown.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

DESCRIBE(YoutubeVideoPlayer)
{
    BASES(MusicPlayer)
    FIELDS(videoComponent, startTime, endTime, loadingIndicator, gLoadingError)
    RUNTIME(isVideoOnly, isYoutubeReadyToStart, isVideoPlayerSeekComplete, isYoutubeLoadError, isPlayed)
    CALLABLE(Preload)
    OPEN_CLASS()
}

// Loading

void YoutubeVideoPlayer::Preload()
{
    const Ref<VideoPlayer> video = Get<VideoPlayer>();
    if (!video) {
        LogWarning("{}: there is no VideoPlayer beside the YoutubeVideoPlayer", GetObject().name);
        return OnLoadError();
    }
    Load(video);
    // Has to follow Load, which removes the error listener of this object.
    videoComponent->onError.Add(this, [this](const std::string&) { OnLoadError(); });
}

void YoutubeVideoPlayer::Load(Ref<VideoPlayer> video)
{
    videoComponent = video;
    isYoutubeReadyToStart = isVideoPlayerSeekComplete = isYoutubeLoadError = isWanted = false;
    // Without the removal, loading the same film again would leave two listeners of each kind, and
    // each callback would run twice.
    video->onPrepared.Remove(this);
    video->onSeekCompleted.Remove(this);
    video->onError.Remove(this);
    video->onPrepared.Add(this, [this] { OnVideoReadyToStart(); });
    video->onSeekCompleted.Add(this, [this] { OnSeekComplete(); });
    SetShown(loadingIndicator, true);
    video->Prepare();
}

void YoutubeVideoPlayer::OnVideoReadyToStart()
{
    DebugLog::Log("OnVideoReadyToStart");
    isYoutubeReadyToStart = true;
    SetShown(loadingIndicator, false);
    // Moves the film to startTime and clears isVideoPlayerSeekComplete, so a call of Play waits
    // until the film has arrived there.
    ChangeTime(0);
    OnClipLoaded();
}

void YoutubeVideoPlayer::OnSeekComplete()
{
    DebugLog::Log("OnSeekComplete");
    isVideoPlayerSeekComplete = true;
    SetShown(gLoadingError, false);
    // Carries out a Play that came during the jump. Since isWanted stays true while playing, a
    // jump in the middle of a play continues by itself, but after Pause the film stays still.
    if (isWanted)
        StartPlaying();
}

void YoutubeVideoPlayer::OnLoadError()
{
    // A failure counts as ready too, so that code waiting for IsPrepared doesn't wait forever.
    // isYoutubeLoadError tells the two cases apart.
    isYoutubeReadyToStart = isVideoPlayerSeekComplete = isYoutubeLoadError = true;
    SetShown(loadingIndicator, false);
}

// As the music of a song

void YoutubeVideoPlayer::LoadSongAudio(SongRef newSong, Ref<MapData> stage)
{
    isVideoOnly = stage->isYoutubeVideoOnly;
    Load(stage->videoPlayer);
    if (isVideoOnly) {
        // The base player supplies the sound, so the film has to be silent.
        videoComponent->volume = 0;
        MusicPlayer::LoadSongAudio(newSong, stage);
    }
    Start(this, CheckYoutubeError(newSong, stage));
}

void YoutubeVideoPlayer::LoadSongAudio(SongRef newSong, AudioClipRef clip)
{
    // Otherwise the film's sound is the music, and the clip isn't needed.
    if (isVideoOnly)
        MusicPlayer::LoadSongAudio(std::move(newSong), std::move(clip));
}

Routine YoutubeVideoPlayer::CheckYoutubeError(SongRef newSong, Ref<MapData> stage)
{
    co_await Seconds(GameConfig::TIME_WAIT_YOUTUBE_LOAD);
    if (!isYoutubeReadyToStart)
        GiveUp(newSong, stage);
}

/// Continues the play without the film, and disables the film so that it can't start later. If the film was to be the
/// music, too, the song's own files are played.
void YoutubeVideoPlayer::GiveUp(SongRef newSong, Ref<MapData> stage)
{
    LogWarning("{}: the film didn't load within {} s, so the song is played without it", videoComponent->Name(),
               GameConfig::TIME_WAIT_YOUTUBE_LOAD);
    videoComponent->SetEnabled(false);
    // From here on, the null reference makes the other methods skip the film. Both flags are set
    // so that loading depends on the base player alone and Play doesn't wait for a jump that never
    // ends.
    videoComponent = nullptr;
    isYoutubeReadyToStart = isVideoPlayerSeekComplete = true;
    SetShown(loadingIndicator, false);
    SetShown(gLoadingError, true);
    // The exchange returns the old value and leaves isVideoOnly true, so that time, length and end
    // now come from the base player. If it was true before, LoadSongAudio has already given the
    // song to the base player. Otherwise that is done now.
    if (std::exchange(isVideoOnly, true))
        OnClipLoaded();
    else
        MusicPlayer::LoadSongAudio(newSong, stage);
}

bool YoutubeVideoPlayer::IsLoadComplete() const
{
    // The song's files may take longer than the film, so with isVideoOnly both have to be ready.
    return isYoutubeReadyToStart && (!isVideoOnly || MusicPlayer::IsLoadComplete());
}

// Playing

void YoutubeVideoPlayer::Play()
{
    GetObject().SetActive(true);
    isPlayed = isWanted = true;
    // During a jump, only the wish is noted, and OnSeekComplete starts music and film together.
    if (isVideoPlayerSeekComplete)
        StartPlaying();
}

void YoutubeVideoPlayer::StartPlaying()
{
    if (isVideoOnly)
        MusicPlayer::Play();
    if (videoComponent)
        videoComponent->Play();
}

void YoutubeVideoPlayer::Pause()
{
    isWanted = false;
    if (isVideoOnly)
        MusicPlayer::Pause();
    if (videoComponent)
        videoComponent->Pause();
}

void YoutubeVideoPlayer::ChangeTime(float seconds)
{
    if (isVideoOnly)
        MusicPlayer::ChangeTime(seconds);
    if (!videoComponent)
        return;
    // Cleared before SetTime, so that an arrival reported during that call isn't overwritten.
    isVideoPlayerSeekComplete = false;
    videoComponent->SetTime(double(startTime) + seconds);
}

void YoutubeVideoPlayer::ChangePlaybackSpeed(float factor)
{
    if (isVideoOnly)
        MusicPlayer::ChangePlaybackSpeed(factor);
    if (videoComponent)
        videoComponent->speed = factor;
}

void YoutubeVideoPlayer::SetVolume(bool isVoice, float level)
{
    if (isVideoOnly)
        MusicPlayer::SetVolume(isVoice, level);
}

float YoutubeVideoPlayer::GetTime() const
{
    if (isVideoOnly)
        return MusicPlayer::GetTime();
    // Times count from startTime: if that is 10, second 25 of the film is second 15 of the song.
    return videoComponent ? float(videoComponent->Time() - startTime) : 0;
}

float YoutubeVideoPlayer::GetLength() const
{
    if (isVideoOnly)
        return MusicPlayer::GetLength();
    if (!videoComponent)
        return 0;
    const double length = videoComponent->Length();
    // An endTime below 1 or beyond the film means the film's own end. For a film of 200 s with
    // startTime 10, the length is 190, or 60 if endTime is 70.
    return float((endTime >= 1 && endTime < length ? endTime : length) - startTime);
}

bool YoutubeVideoPlayer::HasEnded() const
{
    if (isVideoOnly)
        return MusicPlayer::HasEnded();
    return videoComponent && videoComponent->IsPrepared() && videoComponent->Time() >= videoComponent->Length();
}

} // namespace rvx

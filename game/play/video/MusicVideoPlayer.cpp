/*
 * Keeps a stage's film in step with the music of the song: calls go to the base player first and
 * then to the film. LoadSongAudio takes the film from the stage, and while none is set, the other
 * methods drive the music alone.
 */
#include "game/play/video/MusicVideoPlayer.h"

#include "engine/object/Describe.h"
#include "game/stage/MapData.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(MusicVideoPlayer)
{
    BASES(MusicPlayer)
    RUNTIME(videoComponent)
}

void MusicVideoPlayer::LoadSongAudio(SongRef newSong, Ref<MapData> stage)
{
    MusicPlayer::LoadSongAudio(std::move(newSong), stage);
    if (!stage || !stage->videoPlayer)
        return;
    videoComponent = stage->videoPlayer;
    videoComponent->playOnStart = false;
}

void MusicVideoPlayer::Play()
{
    MusicPlayer::Play();
    if (videoComponent && !videoComponent->HasEnded())
        videoComponent->Play();
}

void MusicVideoPlayer::Pause()
{
    MusicPlayer::Pause();
    if (videoComponent)
        videoComponent->Pause();
}

/// Also called after a revival, and if the song begins in its middle.
void MusicVideoPlayer::ChangeTime(float seconds)
{
    MusicPlayer::ChangeTime(seconds);
    const double length = videoComponent ? videoComponent->Length() : 0;
    if (length <= 0)
        return;
    // A looping film wraps around: second 130 of the song is second 10 of a film of 60 s. Without
    // a loop, a film that has ended is left alone unless the new time lies within its length.
    if (videoComponent->loop)
        videoComponent->SetTime(std::fmod(seconds, length));
    else if (seconds < length || !videoComponent->HasEnded())
        videoComponent->SetTime(seconds);
}

} // namespace rvx

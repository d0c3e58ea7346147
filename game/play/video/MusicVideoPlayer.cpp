#include "game/play/video/MusicVideoPlayer.h"

#include "engine/object/Describe.h"
#include "game/stage/MapData.h"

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
    if (videoComponent)
        videoComponent->Play();
}

void MusicVideoPlayer::Pause()
{
    MusicPlayer::Pause();
    if (videoComponent)
        videoComponent->Pause();
}

} // namespace rvx

/// Plays the music of a song together with the film of its stage. Both start, pause and jump together.
#pragma once

#include "engine/video/VideoPlayer.h"
#include "game/play/music/MusicPlayer.h"

namespace rvx {

class MusicVideoPlayer : public MusicPlayer {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoComponent;

    using MusicPlayer::LoadSongAudio;
    void LoadSongAudio(SongRef newSong, engine::Ref<MapData> stage) override;
    void Play() override;
    void Pause() override;
    void ChangeTime(float seconds) override;
};

} // namespace rvx

/// Plays a film from a web address. For a song, either the film's own sound is the music, or only its picture is shown
/// and the music comes from the song's files (`isVideoOnly`).
#pragma once

#include "engine/video/VideoPlayer.h"
#include "game/play/music/MusicPlayer.h"

namespace rvx {

class YoutubeVideoPlayer : public MusicPlayer {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoComponent; ///< the one on the same object, or the stage's
    int startTime = 0, endTime = 0;                  ///< seconds of the film that are used; endTime 0: to its end
    engine::Ref<engine::Object> loadingIndicator;    ///< shown while the film is loading
    engine::Ref<engine::Object> gLoadingError;       ///< shown if the film didn't load in time

    bool isVideoOnly = false; ///< the music comes from the song's own files
    bool isYoutubeReadyToStart = false, isVideoPlayerSeekComplete = false, isYoutubeLoadError = false;
    bool isPlayed = false; ///< Play was called at least once

    /// Loads the film of this object without playing it. IsPrepared returns true afterwards, also if loading failed.
    void Preload();
    bool IsPrepared() const { return isYoutubeReadyToStart && isVideoPlayerSeekComplete; }

    void LoadSongAudio(SongRef newSong, engine::Ref<MapData> stage) override;
    void LoadSongAudio(SongRef newSong, engine::AudioClipRef clip) override;
    bool IsLoadComplete() const override;
    void Play() override;
    void Pause() override;
    void ChangeTime(float seconds) override;
    void ChangePlaybackSpeed(float factor) override;
    void SetVolume(bool isVoice, float level) override;
    float GetTime() const override;
    float GetLength() const override;
    bool HasEnded() const override;

private:
    void Load(engine::Ref<engine::VideoPlayer> video);
    void OnVideoReadyToStart();
    void OnSeekComplete();
    void OnLoadError();
    engine::Routine CheckYoutubeError(SongRef newSong, engine::Ref<MapData> stage);
    void GiveUp(SongRef newSong, engine::Ref<MapData> stage);
    void StartPlaying();

    bool isWanted = false; ///< starts playing as soon as the film has jumped to its position
};

} // namespace rvx

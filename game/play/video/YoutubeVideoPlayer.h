/// Plays a film from an address. It may stand for a song's music: then the film's own sound is the song, or, where only
/// its picture is wanted, it goes along with the song's files.
#pragma once

#include "engine/video/VideoPlayer.h"
#include "game/play/music/MusicPlayer.h"

namespace rvx {

class YoutubeVideoPlayer : public MusicPlayer {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoComponent; ///< of the same object, or the stage's
    int startTime = 0, endTime = 0;                  ///< seconds of the film that are used; 0: to its end
    engine::Ref<engine::Object> loadingIndicator;    ///< shown until the film is there
    engine::Ref<engine::Object> gLoadingError;       ///< shown when it didn't come in time

    bool isVideoOnly = false; ///< the song's own files are heard
    bool isYoutubeReadyToStart = false, isVideoPlayerSeekComplete = false, isYoutubeLoadError = false;
    bool isPlayed = false; ///< was asked to play, once

    /// Loads the film of this object and plays nothing. Ends in `IsPrepared`, also when it failed.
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

    bool isWanted = false; ///< plays as soon as the film stands where it should
};

} // namespace rvx

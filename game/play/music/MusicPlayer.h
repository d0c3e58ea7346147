/// Plays a song. It has one track, or two that are played in step: one for the instruments and one for the voices.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "game/chart/Song.h"

namespace rvx {

class MapData;

class MusicPlayer : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::AudioSource> mainSource, voiceSource; ///< created by the player itself
    engine::Event<> onLoadMusicCompleted;
    engine::Event<> onLoadMusicError; ///< raised at most once for each load
    SongRef song;
    bool isLoadCompleted = false;
    bool ownsClips = false; ///< they were loaded from files, so Dispose releases them

    /// Loads the stage's own music, else a downloaded file, else the built-in file.
    virtual void LoadSongAudio(SongRef newSong, engine::Ref<MapData> stage);
    /// Uses the clip as music. Loading is complete when this function returns. The song is then treated as one without
    /// a voice track.
    virtual void LoadSongAudio(SongRef newSong, engine::AudioClipRef clip);
    virtual bool IsLoadComplete() const;

    virtual void Play();
    virtual void Pause();
    virtual void ChangeTime(float seconds);
    virtual void ChangePlaybackSpeed(float factor); ///< changes the pitch, too
    /// `level` is 0 to 1. The mixer also applies the volume that the player has set.
    virtual void SetVolume(bool isVoice, float level);
    /// After the end of the music, the time goes on for some seconds, because notes arrive later than their sound.
    virtual float GetTime() const;
    virtual float GetLength() const;
    /// Returns true if the music and the silence after it have ended. A pause doesn't count.
    virtual bool HasEnded() const { return mainSource && mainSource->EndedByItself(); }
    engine::Ref<engine::AudioSource> GetAudioSource() const { return mainSource; }
    void Dispose();

    void OnCreated() override;

protected:
    virtual void OnClipLoaded();

private:
    /// Seconds. Longer than the delay of notes and the longest frame together.
    static constexpr double SilenceAfter = 5;

    engine::Ref<engine::AudioSource> MakeSource(const char* name);
    bool HasVoices() const { return song && song->hasVocal; }
    void BeginLoad(SongRef newSong);
    engine::Routine LoadClip(engine::Ref<engine::AudioSource> source, std::string file);

    int loads = 0; ///< number of the latest load; results of earlier ones are ignored
    bool hasFailed = false;
};

} // namespace rvx

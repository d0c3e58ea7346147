/// Plays a song: one track, or the band and the singers on two that keep in step.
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

    engine::Ref<engine::AudioSource> mainSource, voiceSource; ///< it makes them itself
    engine::Event<> onLoadMusicCompleted;
    engine::Event<> onLoadMusicError; ///< once for each load
    SongRef song;
    bool isLoadCompleted = false;
    bool ownsClips = false; ///< they came from files, and go with Dispose

    /// The stage's own music, else a downloaded file, else the built-in one.
    virtual void LoadSongAudio(SongRef newSong, engine::Ref<MapData> stage);
    /// Complete when it returns. The song has no voices of its own from then on.
    virtual void LoadSongAudio(SongRef newSong, engine::AudioClipRef clip);
    virtual bool IsLoadComplete() const;

    virtual void Play();
    virtual void Pause();
    virtual void ChangeTime(float seconds);
    virtual void ChangePlaybackSpeed(float factor); ///< and pitch
    /// 0 to 1, below the volume that the player has set.
    virtual void SetVolume(bool isVoice, float level);
    virtual float GetTime() const;
    virtual float GetLength() const;
    /// The music came to its end, as opposed to being paused.
    virtual bool HasEnded() const { return mainSource && mainSource->EndedByItself(); }
    engine::Ref<engine::AudioSource> GetAudioSource() const { return mainSource; }
    void Dispose();

    void OnCreated() override;

protected:
    virtual void OnClipLoaded();

private:
    engine::Ref<engine::AudioSource> MakeSource(const char* name);
    bool HasVoices() const { return song && song->hasVocal; }
    void BeginLoad(SongRef newSong);
    engine::Routine LoadClip(engine::Ref<engine::AudioSource> source, std::string file);

    int loads = 0; ///< what arrives for an earlier one is thrown away
    bool hasFailed = false;
};

} // namespace rvx

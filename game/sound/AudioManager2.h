/// Background music and sound effects of the whole program, by the names of the clips in content/Audio:
///
///     AudioManager2::Instance().PlaySFX("confirmMenu");
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Routine.h"
#include "game/core/Singleton.h"
#include "game/data/StoredValue.h"

#include <functional>
#include <optional>
#include <string>

namespace rvx {

class AudioManager2 : public OldestSingleton<AudioManager2> {
public:
    using Source = engine::Ref<engine::AudioSource>;
    using Clip = engine::AudioClipRef;

    void Describe(engine::Describer&);

    static constexpr float DEFAULT_VOLUME_VALUE = 0.5f; ///< effects and voices
    static constexpr float DEFAULT_MUSIC_VALUE = 0.3f;

    Source bgmSource; ///< the first AudioSource on the manager's own object
    std::vector<Source> audioSourcesSFX, audioSourcesVoices;
    int maxSfxSources = 6, maxVoiceSources = 6;
    Clip defaultBgmClip; ///< starts again by itself on the screens between two songs

    /// The player's volume levels. Changing one here has no effect on sounds that play. Use the functions below for
    /// that.
    static constexpr StoredValue<float> musicVolume{"MUSIC_VOLUME_KEY", DEFAULT_MUSIC_VALUE};
    static constexpr StoredValue<float> sfxVolume{"SFX_VOLUME_KEY", DEFAULT_VOLUME_VALUE};
    static constexpr StoredValue<float> voiceVolume{"VOICES_VOLUME_KEY", DEFAULT_VOLUME_VALUE};
    static constexpr StoredValue<float> AllSoundValue{"ALL_SOUND_KEY", 1};
    static bool IsBgmLoop();

    // Music. A null clip fades out the music that plays, or stops it at once.
    void PlayBGMusic(Clip clip, bool fade); ///< this clip becomes the default music
    void PlayBGMusic(const std::string& name);
    void PlayBGMusicTemp(Clip clip, bool fade);
    void PlayBGM(); ///< continues after PauseBGM
    void PauseBGM();
    void StopBGM();
    void ResumeDefaultBGM(); ///< does nothing while music plays
    bool IsPlayingBGM() const { return bgmSource->IsPlaying(); }
    Clip GetBgmClip() const { return bgmSource->Clip(); }
    void SetBGMLoop(bool isLoop);
    /// Plays the part between two times, in seconds, once or repeatedly.
    void SetBGMLoop(bool isLoop, float loopStart, float loopEnd);
    engine::Routine SetRangeBGMMusic(bool isLoop, float loopStart, float loopEnd);
    /// Set by screens that play their own music. While it returns true, requests for other background music are
    /// ignored.
    std::function<bool()> isOtherMusicPlaying;

    // Effects. `volume` replaces the player's level. For effects by name, 0 and below mean the player's level.
    void PlaySFX(const std::string& name, const std::string& folder = "", float volume = -1);
    void PlaySFX(Clip clip, const std::string& folder);
    void PlaySFX(Clip clip, float volume);
    void PlayVoiceClip(const std::string& name);
    Source GetAudioSourceSFX() { return TakeSource(audioSourcesSFX, maxSfxSources); }
    Source GetAudioSourceVoice() { return TakeSource(audioSourcesVoices, maxVoiceSources); }
    void SetAudioSourceSFXMax(int count) { maxSfxSources = count; }
    void SetAudioSourceVoiceMax(int count) { maxVoiceSources = count; }

    // Levels
    void ChangeBGMusicVolume(float level);
    void ChangeSFXVolume(float level);
    void ChangeVoiceVolume(float level);
    void ChangeMasterVolume(float level);
    void UpdateVolume();
    void MusicOn(bool on) { ChangeBGMusicVolume(on ? DEFAULT_MUSIC_VALUE : 0); }
    void EffectOn(bool on) { ChangeSFXVolume(on ? DEFAULT_VOLUME_VALUE : 0); }
    void Mute(bool on);
    bool IsMute() const { return musicVolume == 0.0f && voiceVolume == 0.0f && sfxVolume == 0.0f; }

    void OnCreated() override;
    void OnSceneLoaded(std::string_view scene) override;

private:
    static Clip LoadAudioClip(const std::string& name, const std::string& folder);
    bool IsOtherMusicPlaying() const { return isOtherMusicPlaying && isOtherMusicPlaying(); }
    Clip ComingMusic() const;
    void StartBGM(Clip clip);
    void EndMusicRoutines();
    void PlayBGMusicInternal(Clip clip, bool fade);
    engine::Routine CrossFade(Clip clip);
    Source TakeSource(std::vector<Source>& pool, int most);
    void PlayOn(Source source, Clip clip, float volume);

    engine::RoutineRef fade, rangeLoopRoutine;
    engine::RoutineRef comeback; ///< starts the default music after a scene was loaded
    std::optional<Clip> fadesTo; ///< the next clip, while the last one fades out
};

} // namespace rvx

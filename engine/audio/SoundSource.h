/// Plays clips through a mixer: one clip that can be paused and sought, and any number of one-shots beside it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playback.h"

namespace engine {

class Mixer;

/// Belongs to the main thread. What is asked of it in one frame is heard from one and the same sample on, for all
/// sources together. Between two frames nothing moves: every reading of `Time` in a frame gives the same value.
class SoundSource {
public:
    explicit SoundSource(Mixer& mixer);
    ~SoundSource(); ///< falls silent
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;

    /// Stops, and stands at the beginning of the new clip. None is allowed.
    void SetClip(AudioClipRef newClip);
    const AudioClipRef& Clip() const { return clip; }

    /// Goes on from where it stands; a source that plays already is left alone.
    void Play();
    void Pause();
    /// Goes on only what was paused.
    void Resume();
    /// Silences the clip and all one-shots; the clip stands at 0 again.
    void Stop();
    /// Also true while only one-shots sound.
    bool IsPlaying() const;
    /// The clip came to its end since it was last started, as opposed to being stopped.
    bool EndedByItself() const { return endedByItself; }

    /// Seconds of clip time, whatever the pitch. 0 after the end.
    double Time() const;
    /// Moves there, at once for whoever reads `Time`, and starts nothing. Returns the place really taken.
    double SetTime(double seconds);

    void SetLoop(bool newLoop);
    bool Loop() const { return loop; }
    /// A plain factor, also for the one-shots under way. Not clamped.
    void SetVolume(float newVolume);
    float Volume() const { return volume; }
    /// Speed and pitch together: 2 is twice as fast and an octave up.
    void SetPitch(float newPitch);
    float Pitch() const { return pitch; }

    /// Plays beside whatever else this source plays, once, and leaves its clip alone.
    void PlayOneShot(AudioClipRef shotClip, float volumeFactor = 1);

    /// Plays [first, end) of the clip, in frames of the clip's own rate. With loopEnd > loopStart it goes round
    /// between these two until it is stopped.
    void PlayStretch(std::int64_t first, std::int64_t end, std::int64_t loopStart = 0, std::int64_t loopEnd = 0);

protected:
    // Data may fill these before anything is asked of the source.
    AudioClipRef clip;
    bool loop = false;
    float volume = 1, pitch = 1;
    float gain = 1; ///< beside the volume: for what is recorded louder or quieter than the rest

private:
    friend class Mixer;
    void FollowOutput(); ///< a new frame: notices what has ended
    void Changed();
    bool HoldClip();

    Mixer& mixer;
    Playback main;
    std::vector<Playback> shots;
    bool endedByItself = false, changed = false;
};

} // namespace engine

/// Plays clips through a mixer: one main clip, which can be paused and moved to any position, and any number of
/// one-shots at the same time.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Playback.h"

namespace engine {

class Mixer;

/// For the main thread only. All changes that the game makes in one frame, also to several sources, are heard from the
/// same sample on. `Time` returns the same value during the whole frame, unless the position or the clip is changed.
class SoundSource {
public:
    explicit SoundSource(Mixer& mixer);
    ~SoundSource(); ///< ends its sounds
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;

    /// Stops the current clip and moves to the beginning of the new one, which may be null. One-shots continue.
    void SetClip(AudioClipRef newClip);
    const AudioClipRef& Clip() const { return clip; }

    /// Plays the clip from its current position, unless it is playing already. Also continues paused one-shots.
    void Play();
    void Pause();
    /// Continues the sounds that were paused, and starts no others.
    void Resume();
    /// Stops the clip and all one-shots. The clip returns to its beginning.
    void Stop();
    /// Returns true while the clip or a one-shot is playing.
    bool IsPlaying() const;
    /// Returns true if the clip has played to its end since it was last started. Returns false if it was stopped.
    bool EndedByItself() const { return endedByItself; }

    /// Returns the position in the clip in seconds, independent of the pitch. Returns 0 after the end.
    double Time() const;
    /// Moves to a position, but doesn't start the clip. `Time` changes at once. Returns the position that was really
    /// set.
    double SetTime(double seconds);

    /// Lets the clip's time go on for so many seconds after its end, in silence. Applies to clips that are set later.
    void SetSilenceAfter(double seconds) { main.silence = seconds; }
    void SetLoop(bool newLoop);
    bool Loop() const { return loop; }
    /// Sets a factor for the volume, which may be above 1. It also applies to one-shots that are playing.
    void SetVolume(float newVolume);
    float Volume() const { return volume; }
    /// Sets speed and pitch together: 2 is twice as fast and an octave higher.
    void SetPitch(float newPitch);
    float Pitch() const { return pitch; }

    /// Plays a clip once, without changing anything else that this source plays.
    void PlayOneShot(AudioClipRef shotClip, float volumeFactor = 1);

    /// Plays the frames [first, end) of the clip, counted at its own sample rate. If loopEnd > loopStart, repeats the
    /// part between these two until it is stopped.
    void PlayStretch(std::int64_t first, std::int64_t end, std::int64_t loopStart = 0, std::int64_t loopEnd = 0);

protected:
    // Scenes may set these before any function is called.
    AudioClipRef clip;
    bool loop = false;
    float volume = 1, pitch = 1;
    float gain = 1; ///< a second factor, for clips that are recorded too loud or too quiet

private:
    friend class Mixer;
    void FollowOutput(); ///< called in each frame: finds sounds that have ended
    void Changed();
    bool HoldClip();

    Mixer& mixer;
    Playback main;
    std::vector<Playback> shots;
    bool endedByItself = false, changed = false;
};

} // namespace engine

/// Mixes all sounds to stereo at 48 kHz, and is the clock of the songs: see docs/song-clock.md.
#pragma once

#include "engine/audio/AudioDevice.h"
#include "engine/audio/OutputClock.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Voices.h"

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

namespace engine {

class WavWriter;

enum class OutputChange {
    Changed, ///< the sound comes out of another one, or is heard again
    Lost     ///< the one in use is gone. The songs stand still for this one frame, so that a play can pause first
};

/// The loop calls `Advance` at the beginning of a frame and `Commit` when all game code of the frame has run, before it
/// draws. Without a device (the stepped clock, or a machine without sound) `Advance` itself pulls the samples.
class Mixer {
public:
    static constexpr int SampleRate = 48000;
    static constexpr int BlockFrames = 512;

    Mixer();
    ~Mixer();

    /// Plays on the named output, or the system's own choice. When that fails the mixer stays silent, but in time, and
    /// takes the system's choice as soon as there is one.
    Outcome OpenDevice(const std::string& name = {});
    void CloseDevice();
    bool HasDevice() const { return device != nullptr; }
    /// Somebody wants to be heard, and there is no output.
    bool LacksDevice() const { return nextTry > 0; }
    /// What the sound comes out of. Nothing without a device, or when the system doesn't say.
    const OutputInUse& Output() const { return output; }

    /// `seconds` since the last frame; a device has its own time and takes no notice of it.
    void Advance(double seconds);
    void Commit();
    /// While the program is hidden no sample is put out, and all positions stand still.
    void Hold(bool held);
    /// Of all that is put out, whoever plays it.
    void SetVolume(float volume);

    /// Seconds from a sample's moment on the song clock until it is heard. 0 without a device.
    double OutputDelay() const;
    /// Told on the main thread, from `Advance`.
    std::function<void(OutputChange)> onOutputChange;

    /// Records all that is put out from now on. `StopRecording` writes it as a WAV file.
    void StartRecording(const std::string& path);
    Outcome StopRecording();

    /// How far this frame hears the output, counted in frames of samples.
    double OutputFrame() const { return outputFrame; }

    /// Opens the output; tests put their own in its place.
    std::function<Result<std::unique_ptr<AudioDevice>>(const std::string& name, AudioDevice::Fill)> openOutput;
    /// Sees every block that is put out, on the thread that mixes.
    std::function<void(const float* stereo, int frames)> onBlock;

private:
    friend class SoundSource;

    void Add(SoundSource* source);
    void Remove(SoundSource* source);

    bool LoseDevice();
    bool FindDevice();
    void WatchOutput();
    void FollowDevice();
    void Pull(double seconds);
    void PrepareBeginnings();
    void ForgetUnheard();
    void DecodeAhead(const std::stop_token& stop);

    // These two with `lock` held.
    void Apply(Playback& playback, const SoundSource& source, bool isOneShot);
    void Put(float* stereo, int frames);

    std::vector<SoundSource*> sources;
    double outputFrame = 0;
    double owed = 0; ///< the part of a sample that the stepped clock is ahead
    std::set<std::weak_ptr<AudioClip>, std::owner_less<>> heard; ///< clips of which more than the beginning is decoded
    double nextForgetting = 0;                                   ///< an output frame
    bool isHeld = false, changed = false;
    double nextTry = 0; ///< when to look for an output that is missing; 0 is never
    OutputInUse output;

    mutable std::mutex lock; ///< guards what follows against the device's thread
    Voices voices;
    OutputClock clock{SampleRate};
    std::unique_ptr<WavWriter> recording;
    std::vector<float> recorded; ///< since the last frame

    bool hasNewVoices = false;
    std::condition_variable_any wake;
    std::jthread decoder; ///< decodes long clips ahead; runs only beside a device
    std::unique_ptr<AudioDevice> device;
};

} // namespace engine

/// Mixes all sounds to stereo at 48 kHz. The clock of the songs follows its output: see docs/song-clock.md.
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
    Changed, ///< another output is in use, or the sound is back
    Lost     ///< the output in use is gone; songs stop for one frame, so that a play can pause first
};

/// Call `Advance` at the beginning of a frame, and `Commit` after all game code of the frame, before it is drawn.
/// Without a device (on the stepped clock, or on a machine without sound) `Advance` mixes the samples itself.
class Mixer {
public:
    static constexpr int SampleRate = 48000;
    static constexpr int BlockFrames = 512;

    Mixer();
    ~Mixer();

    /// Opens the output with this name, or the one that the system chooses. If this fails, sounds keep their time but
    /// can't be heard, and the mixer tries the system's choice again every few seconds.
    Outcome OpenDevice(const std::string& name = {});
    void CloseDevice();
    bool HasDevice() const { return device != nullptr; }
    /// Returns true if the program wants an output, but there is none.
    bool LacksDevice() const { return nextTry > 0; }
    /// Returns the output in use. Its name is empty without a device, or if the system doesn't tell it.
    const OutputInUse& Output() const { return output; }

    /// Updates the positions of all sounds. `seconds` is the time since the last frame. It is ignored if there is a
    /// device, because the device has its own time.
    void Advance(double seconds);
    void Commit();
    /// Pauses or continues the output, for a program whose window is hidden. During the pause, all sounds stay at their
    /// position.
    void Hold(bool held);
    /// Sets the volume of the whole mix.
    void SetVolume(float volume);

    /// Returns the seconds between a sample's time on the song clock and the moment when it is heard. Returns 0 without
    /// a device.
    double OutputDelay() const;
    /// Called on the main thread, within `Advance`.
    std::function<void(OutputChange)> onOutputChange;

    /// Records the mix from now on. `StopRecording` writes it to a WAV file.
    void StartRecording(const std::string& path);
    Outcome StopRecording();

    /// Returns the position of the output, counted in samples of one channel. It stays the same during a frame of the
    /// game.
    double OutputFrame() const { return outputFrame; }

    /// Opens an output. Tests replace this function.
    std::function<Result<std::unique_ptr<AudioDevice>>(const std::string& name, AudioDevice::Fill)> openOutput;
    /// Called with each mixed block, on the thread that mixes.
    std::function<void(const float* stereo, int frames)> onBlock;

private:
    friend class SoundSource;

    void Add(SoundSource* source);
    void Remove(SoundSource* source);

    bool LoseDevice();
    bool FindDevice();
    void WatchOutput();
    void FollowDevice();
    void MixWithoutDevice(double seconds);
    void PrepareBeginnings();
    void FreeUnusedChunks();
    void DecodeAhead(const std::stop_token& stop);

    // Call these two only while `lock` is held.
    void Apply(Playback& playback, const SoundSource& source, bool isOneShot);
    void Put(float* stereo, int frames);

    std::vector<SoundSource*> sources;
    double outputFrame = 0;
    double owed = 0; ///< fraction of a sample that the next Advance adds
    /// Clips that may have more than their beginning decoded.
    std::set<std::weak_ptr<AudioClip>, std::owner_less<>> heard;
    double nextForgetting = 0; ///< output frame of the next FreeUnusedChunks
    bool isHeld = false, changed = false;
    double nextTry = 0; ///< when to look for an output again; 0: not needed
    OutputInUse output;

    mutable std::mutex lock; ///< guards what follows against the device's thread
    Voices voices;
    OutputClock clock{SampleRate};
    std::unique_ptr<WavWriter> recording;
    std::vector<float> recorded; ///< samples since the last frame

    bool hasNewVoices = false;
    std::condition_variable_any wake;
    std::jthread decoder; ///< decodes long clips in advance while there is a device
    std::unique_ptr<AudioDevice> device;
};

} // namespace engine

/// Makes short sounds for tests, and encodes them in the formats that songs may have.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine::test {

/// Returns stereo sound: `left` and its negative, so that tests notice exchanged channels.
std::vector<float> Stereo(const std::vector<float>& left);
std::vector<float> Sine(int frames, double cyclesPerFrame, float volume = 0.5f);
/// Returns a clip whose samples tell their place: frame n has the value StairOf(n). Values repeat after 30000 frames.
AudioClipRef Staircase(int frames, int sampleRate = Mixer::SampleRate);
constexpr float StairOf(std::int64_t frame) { return static_cast<float>(frame % 30000 + 1) / 32768; }

/// Encodes stereo samples. `format` is the short name of a container, such as "mp3"; `codec` is the name of an encoder,
/// such as "libmp3lame".
std::string Encode(const std::string& format, const std::string& codec, int sampleRate,
                   const std::vector<float>& stereo);

/// Records the output of a mixer.
struct MixerRecorder {
    explicit MixerRecorder(Mixer& mixer) : mixer(mixer)
    {
        mixer.onBlock = [this](const float* block, int frames) {
            samples.insert(samples.end(), block, block + frames * 2);
        };
    }
    ~MixerRecorder() { mixer.onBlock = nullptr; }
    MixerRecorder(const MixerRecorder&) = delete;

    int Frames() const { return static_cast<int>(samples.size() / 2); }
    float Left(std::int64_t frame) const { return samples.at(frame * 2); }
    float Right(std::int64_t frame) const { return samples.at(frame * 2 + 1); }

    std::vector<float> samples;

private:
    Mixer& mixer;
};

} // namespace engine::test

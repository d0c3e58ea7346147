/// Small sounds made in code, and files of them in every format that songs come in.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine::test {

/// Stereo: `left` and its negative, so that exchanged channels show.
std::vector<float> Stereo(const std::vector<float>& left);
std::vector<float> Sine(int frames, double cyclesPerFrame, float volume = 0.5f);
/// Every frame has a value of its own, which tells where in the clip a sample came from.
AudioClipRef Staircase(int frames, int sampleRate = Mixer::SampleRate);
constexpr float StairOf(std::int64_t frame) { return static_cast<float>(frame % 30000 + 1) / 32768; }

/// `format` is a short name as "mp3", `codec` an encoder's name.
std::string Encode(const std::string& format, const std::string& codec, int sampleRate,
                   const std::vector<float>& stereo);

/// What a mixer puts out, to be compared.
struct Heard {
    explicit Heard(Mixer& mixer) : mixer(mixer)
    {
        mixer.onBlock = [this](const float* block, int frames) {
            samples.insert(samples.end(), block, block + frames * 2);
        };
    }
    ~Heard() { mixer.onBlock = nullptr; }
    Heard(const Heard&) = delete;

    int Frames() const { return static_cast<int>(samples.size() / 2); }
    float Left(std::int64_t frame) const { return samples.at(frame * 2); }
    float Right(std::int64_t frame) const { return samples.at(frame * 2 + 1); }

    std::vector<float> samples;

private:
    Mixer& mixer;
};

} // namespace engine::test

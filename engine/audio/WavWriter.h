/// Collects stereo samples for a WAV file.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class WavWriter {
public:
    WavWriter(std::string path, int sampleRate) : path(std::move(path)), sampleRate(sampleRate) {}

    void Add(const std::vector<float>& stereo);
    /// Writes the file. Before this call, there is none.
    Outcome Finish() const;

private:
    std::string path;
    int sampleRate;
    std::vector<std::int16_t> samples;
};

} // namespace engine

/// Writes stereo samples as a WAV file, which takes its name only when it is complete.
#pragma once

#include "engine/base/Result.h"

#include <fstream>
#include <string>
#include <vector>

namespace engine {

class WavWriter {
public:
    WavWriter(std::string path, int sampleRate);
    ~WavWriter(); ///< removes what was not finished

    /// Only keeps the samples: may be called where nothing may wait.
    void Add(const float* stereo, int frames) { waiting.insert(waiting.end(), stereo, stereo + frames * 2); }
    /// The samples that wait, to be written without holding up whoever adds.
    std::vector<float> TakeWaiting() { return std::exchange(waiting, {}); }
    void Write(const std::vector<float>& stereo);
    Outcome Finish();

private:
    void WriteHeader(std::uint32_t dataBytes);

    std::string path, temporary;
    int sampleRate;
    std::ofstream file;
    std::vector<float> waiting;
    std::uint32_t written = 0;
};

} // namespace engine

/*
 * Converts float samples to 16-bit PCM in memory and writes them out as one WAV file. Add appends
 * to the collected samples; Finish derives the sizes in the header from them and sends header and
 * samples through a FileReplacement, so the target only appears with Commit.
 */
#include "engine/audio/WavWriter.h"

#include "engine/base/Files.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace engine {
namespace {

struct Header {
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t riffBytes = 0;
    char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatBytes = 16;
    std::uint16_t format = 1, channels = 2;
    std::uint32_t sampleRate = 0, bytesPerSecond = 0;
    std::uint16_t frameBytes = 4, sampleBits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t dataBytes = 0;
};
// The struct goes to the file as raw bytes, so padding between its fields would break the format.
static_assert(sizeof(Header) == 44);

template<class T> std::string_view BytesOf(const T* values, std::size_t count)
{
    return {reinterpret_cast<const char*>(values), count * sizeof(T)};
}

} // namespace

void WavWriter::Add(const std::vector<float>& stereo)
{
    for (float sample : stereo)
        samples.push_back(static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)));
}

Outcome WavWriter::Finish() const
{
    Header header;
    header.dataBytes = static_cast<std::uint32_t>(samples.size() * sizeof(std::int16_t));
    // RIFF doesn't count the first 8 of the 44 header bytes: 400 bytes of samples give 436.
    header.riffBytes = 36 + header.dataBytes;
    header.sampleRate = static_cast<std::uint32_t>(sampleRate);
    header.bytesPerSecond = header.sampleRate * header.frameBytes;

    FileReplacement file(path);
    for (std::string_view bytes : {BytesOf(&header, 1), BytesOf(samples.data(), samples.size())})
        if (Outcome written = file.Write(bytes); !written)
            return written;
    return file.Commit();
}

} // namespace engine

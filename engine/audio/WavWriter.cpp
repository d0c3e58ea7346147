#include "engine/audio/WavWriter.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>

namespace engine {

WavWriter::WavWriter(std::string path, int sampleRate)
    : path(std::move(path)), temporary(this->path + ".part"), sampleRate(sampleRate), file(temporary, std::ios::binary)
{
    WriteHeader(0);
}

WavWriter::~WavWriter()
{
    file.close();
    std::error_code ignored;
    std::filesystem::remove(temporary, ignored);
}

void WavWriter::Write(const std::vector<float>& stereo)
{
    std::vector<std::int16_t> samples(stereo.size());
    std::transform(stereo.begin(), stereo.end(), samples.begin(), [](float sample) {
        return static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767));
    });
    auto size = static_cast<std::uint32_t>(samples.size() * sizeof(std::int16_t));
    file.write(reinterpret_cast<const char*>(samples.data()), size);
    written += size;
}

Outcome WavWriter::Finish()
{
    Write(TakeWaiting());
    file.seekp(0);
    WriteHeader(written);
    file.close();
    std::error_code error;
    if (file)
        std::filesystem::rename(temporary, path, error);
    if (!file || error)
        return Error{path + ": can't be written"};
    return Done{};
}

void WavWriter::WriteHeader(std::uint32_t dataBytes)
{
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
    } header;
    static_assert(sizeof(Header) == 44);
    header.riffBytes = 36 + dataBytes;
    header.sampleRate = static_cast<std::uint32_t>(sampleRate);
    header.bytesPerSecond = header.sampleRate * header.frameBytes;
    header.dataBytes = dataBytes;
    file.write(reinterpret_cast<const char*>(&header), sizeof header);
}

} // namespace engine

/// Keeps the sound of a file compressed in memory, and decodes it from any position, exact to the sample.
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct AVCodecContext;
struct AVCodecParameters;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct AVStream;
struct SwrContext;

namespace engine {

class PackedAudio {
public:
    static Result<std::unique_ptr<PackedAudio>> Open(std::string_view file);
    ~PackedAudio();

    int SampleRate() const { return sampleRate; }
    int Channels() const { return channels; } ///< 1 or 2: more are mixed down
    std::int64_t Frames() const { return frames; }

    /// Decodes `count` frames, `Channels()` values each. Damaged parts become silence. Returns false if nothing could
    /// be decoded. Calls are fastest if they continue where the last one ended.
    bool Read(std::int64_t first, std::int64_t count, float* output);

private:
    struct Packet {
        std::int64_t position; ///< its first frame in the clip; negative in the padding of encoders
        std::size_t offset, size;
    };

    PackedAudio() = default;
    bool ReadPackets(AVFormatContext& file, const AVStream& stream);
    Outcome OpenDecoder(const AVCodecParameters& parameters);
    void Seek(std::int64_t frame);
    bool DecodeNext();
    bool Convert(const AVFrame& source);
    bool PrepareConverter(const AVFrame& source);

    int sampleRate = 0, channels = 0;
    std::int64_t frames = 0;
    std::vector<std::uint8_t> bytes; ///< of all packets, each followed by the zeros that decoders need
    std::vector<Packet> packets;

    AVCodecContext* decoder = nullptr;
    AVPacket* packet = nullptr;
    AVFrame* frame = nullptr;
    SwrContext* converter = nullptr;
    int inputFormat = -1, inputChannels = 0;
    std::size_t nextPacket = 0;
    std::vector<float> decoded; ///< samples that were decoded last
    std::int64_t decodedFirst = 0, decodedCount = 0;
};

} // namespace engine

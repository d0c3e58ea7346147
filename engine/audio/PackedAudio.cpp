#include "engine/audio/PackedAudio.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <string_view>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
}

namespace engine {
namespace {

/// Formats that hold their sound themselves. Play lists and the like could name other files.
constexpr const char* Formats = "wav,w64,aiff,caf,au,mp3,ogg,flac,aac,mov,matroska";

/// Mp3 frames borrow bits from up to nine before them, Opus wants 80 ms, others less.
constexpr std::size_t PacketsToSettle = 12;

constexpr double LongestSeconds = 12 * 3600;

struct MemoryFile {
    std::string_view bytes;
    std::size_t position = 0;

    static int Read(void* opaque, std::uint8_t* buffer, int size)
    {
        auto& file = *static_cast<MemoryFile*>(opaque);
        std::size_t count = std::min<std::size_t>(size, file.bytes.size() - file.position);
        if (count == 0)
            return AVERROR_EOF;
        std::memcpy(buffer, file.bytes.data() + file.position, count);
        file.position += count;
        return static_cast<int>(count);
    }
    static std::int64_t Seek(void* opaque, std::int64_t offset, int whence)
    {
        auto& file = *static_cast<MemoryFile*>(opaque);
        auto size = static_cast<std::int64_t>(file.bytes.size());
        if (whence & AVSEEK_SIZE)
            return size;
        whence &= ~AVSEEK_FORCE;
        std::int64_t base = whence == SEEK_CUR   ? static_cast<std::int64_t>(file.position)
                            : whence == SEEK_END ? size
                                                 : 0;
        if (offset < -base || offset > size - base)
            return AVERROR(EINVAL);
        file.position = static_cast<std::size_t>(base + offset);
        return base + offset;
    }
};

/// An open file of any format, and all that has to be released with it.
struct Container {
    MemoryFile file;
    AVIOContext* io = nullptr;
    AVFormatContext* format = nullptr;

    explicit Container(std::string_view bytes) : file{bytes} {}
    Container(const Container&) = delete;
    ~Container()
    {
        avformat_close_input(&format);
        if (io)
            av_freep(&io->buffer);
        avio_context_free(&io);
    }

    /// The best sound stream, or none.
    AVStream* Open()
    {
        constexpr int BufferSize = 32768;
        av_log_set_level(AV_LOG_QUIET); // what matters comes back as an error
        io = avio_alloc_context(static_cast<unsigned char*>(av_malloc(BufferSize)), BufferSize, 0, &file,
                                MemoryFile::Read, nullptr, MemoryFile::Seek);
        format = avformat_alloc_context();
        format->pb = io;
        av_opt_set(format, "format_whitelist", Formats, 0);
        if (avformat_open_input(&format, nullptr, nullptr, nullptr) < 0 ||
            avformat_find_stream_info(format, nullptr) < 0)
            return nullptr;
        int index = av_find_best_stream(format, AVMEDIA_TYPE_AUDIO, -1, -1, nullptr, 0);
        return index < 0 ? nullptr : format->streams[index];
    }
};

std::uint32_t LittleEndian(const std::uint8_t* bytes)
{
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<std::uint32_t>(bytes[3]) << 24;
}

/// Frames to leave out at the beginning and at the end of a packet, as its container says.
std::pair<std::uint32_t, std::uint32_t> Padding(const AVPacket& packet)
{
    std::size_t size = 0;
    const std::uint8_t* data = av_packet_get_side_data(&packet, AV_PKT_DATA_SKIP_SAMPLES, &size);
    return data && size >= 8 ? std::pair{LittleEndian(data), LittleEndian(data + 4)} : std::pair{0u, 0u};
}

/// 0 when the file doesn't say, or only lets us guess.
double DeclaredSeconds(const AVFormatContext& file, const AVStream& stream)
{
    bool isKnown = stream.duration != AV_NOPTS_VALUE && file.duration_estimation_method != AVFMT_DURATION_FROM_BITRATE;
    return isKnown ? static_cast<double>(stream.duration) * av_q2d(stream.time_base) : 0;
}

} // namespace

Result<std::unique_ptr<PackedAudio>> PackedAudio::Open(std::string_view file)
{
    Container container(file);
    AVStream* stream = container.Open();
    if (!stream)
        return Error{"not a sound file"};
    const AVCodecParameters& parameters = *stream->codecpar;
    if (parameters.sample_rate < 1000 || parameters.sample_rate > 768000 || parameters.ch_layout.nb_channels < 1)
        return Error{"damaged: no sensible sample rate or channels"};

    std::unique_ptr<PackedAudio> audio(new PackedAudio);
    audio->sampleRate = parameters.sample_rate;
    audio->channels = std::min(parameters.ch_layout.nb_channels, 2);
    if (!audio->ReadPackets(*container.format, *stream))
        return Error{"damaged sound file"};
    // A download that broke off would otherwise be a song that ends early.
    if (audio->frames < 0.98 * DeclaredSeconds(*container.format, *stream) * audio->sampleRate - audio->sampleRate / 2)
        return Error{"the sound file is cut off"};
    if (Outcome opened = audio->OpenDecoder(parameters); !opened)
        return Error{opened.Message()};
    return audio;
}

/// Takes the stream's packets into memory and finds out where in the clip each begins.
bool PackedAudio::ReadPackets(AVFormatContext& file, const AVStream& stream)
{
    const std::string_view format = file.iformat->name;
    const auto longest = static_cast<std::int64_t>(LongestSeconds * sampleRate);
    auto toFrames = [&](std::int64_t time) {
        return std::clamp(av_rescale_q(time, stream.time_base, {1, sampleRate}), -longest, longest);
    };
    std::int64_t origin = 0, end = 0;
    AVPacket* read = av_packet_alloc();
    int error;
    while ((error = av_read_frame(&file, read)) >= 0) {
        if (read->stream_index == stream.index && read->size > 0) {
            std::int64_t position = read->pts == AV_NOPTS_VALUE ? end : toFrames(read->pts);
            auto [skipped, cut] = Padding(*read);
            if (packets.empty()) {
                origin = skipped > 0 ? position + skipped : std::max<std::int64_t>(position, 0);
                if (format == "aac")
                    origin += 1024; // says nothing of its padding, but its first frame only ever prepares the second
            }
            if (format == "ogg")
                end = position + toFrames(std::int32_t(read->duration)); // cut already, and below 0 behind the end
            else
                end = position + toFrames(read->duration) - cut;
            packets.push_back({position - origin, bytes.size(), static_cast<std::size_t>(read->size)});
            bytes.insert(bytes.end(), read->data, read->data + read->size);
            bytes.insert(bytes.end(), AV_INPUT_BUFFER_PADDING_SIZE, 0);
        }
        av_packet_unref(read);
    }
    av_packet_free(&read);
    frames = end - origin;
    bool isSorted = std::is_sorted(packets.begin(), packets.end(),
                                   [](const Packet& a, const Packet& b) { return a.position < b.position; });
    return error == AVERROR_EOF && isSorted && frames > 0 && frames <= longest;
}

PackedAudio::~PackedAudio()
{
    swr_free(&converter);
    av_frame_free(&frame);
    av_packet_free(&packet);
    avcodec_free_context(&decoder);
}

Outcome PackedAudio::OpenDecoder(const AVCodecParameters& parameters)
{
    const AVCodec* codec = avcodec_find_decoder(parameters.codec_id);
    decoder = codec ? avcodec_alloc_context3(codec) : nullptr;
    if (!decoder || avcodec_parameters_to_context(decoder, &parameters) < 0)
        return Error{"unknown kind of sound"};
    decoder->flags2 |= AV_CODEC_FLAG2_SKIP_MANUAL; // the packets' positions tell what is padding
    decoder->thread_count = 1;
    if (avcodec_open2(decoder, codec, nullptr) < 0)
        return Error{"damaged sound file"};
    packet = av_packet_alloc();
    frame = av_frame_alloc();
    return Done{};
}

bool PackedAudio::Read(std::int64_t first, std::int64_t count, float* output)
{
    std::int64_t decodedEnd = decodedFirst + decodedCount;
    if (first < decodedFirst || first > decodedEnd)
        Seek(first);
    bool any = false;
    while (count > 0) {
        decodedEnd = decodedFirst + decodedCount;
        if (first >= decodedEnd) {
            if (!DecodeNext()) {
                decodedFirst = frames; // the next call has to seek
                decodedCount = 0;
                break;
            }
            continue;
        }
        std::int64_t gap = std::clamp<std::int64_t>(decodedFirst - first, 0, count);
        std::int64_t copied = std::min(count, decodedEnd - first) - gap;
        std::fill_n(output, gap * channels, 0.0f);
        if (copied > 0) {
            std::copy_n(decoded.data() + (first + gap - decodedFirst) * channels, copied * channels,
                        output + gap * channels);
            any = true;
        }
        first += gap + copied;
        count -= gap + copied;
        output += (gap + copied) * channels;
    }
    std::fill_n(output, count * channels, 0.0f);
    return any;
}

void PackedAudio::Seek(std::int64_t target)
{
    auto behind = std::upper_bound(packets.begin(), packets.end(), target,
                                   [](std::int64_t position, const Packet& p) { return position < p.position; });
    auto index = static_cast<std::size_t>(behind - packets.begin());
    nextPacket = index > PacketsToSettle ? index - 1 - PacketsToSettle : 0;
    avcodec_flush_buffers(decoder);
    decodedFirst = packets[nextPacket].position;
    decodedCount = 0;
}

bool PackedAudio::DecodeNext()
{
    while (true) {
        if (avcodec_receive_frame(decoder, frame) >= 0) {
            bool usable = Convert(*frame);
            av_frame_unref(frame);
            if (usable)
                return true;
            continue;
        }
        if (nextPacket > packets.size())
            return false;
        if (nextPacket == packets.size()) {
            ++nextPacket;
            avcodec_send_packet(decoder, nullptr);
            continue;
        }
        const Packet& next = packets[nextPacket++];
        packet->data = bytes.data() + next.offset;
        packet->size = static_cast<int>(next.size);
        packet->pts = next.position;
        avcodec_send_packet(decoder, packet); // a damaged one is refused and leaves a gap
    }
}

bool PackedAudio::Convert(const AVFrame& source)
{
    if (source.nb_samples <= 0 || source.sample_rate != sampleRate || !PrepareConverter(source))
        return false;

    // Some containers round times to milliseconds: what follows closely follows at once.
    std::int64_t expected = decodedFirst + decodedCount;
    bool follows = source.pts == AV_NOPTS_VALUE || std::abs(source.pts - expected) <= sampleRate / 500;
    decodedFirst = decodedCount > 0 && follows ? expected : source.pts == AV_NOPTS_VALUE ? expected : source.pts;

    decoded.resize(static_cast<std::size_t>(source.nb_samples) * channels);
    auto* output = reinterpret_cast<std::uint8_t*>(decoded.data());
    auto input = const_cast<const std::uint8_t**>(source.extended_data);
    decodedCount = std::max(swr_convert(converter, &output, source.nb_samples, input, source.nb_samples), 0);
    for (float& sample : decoded)
        if (!(std::abs(sample) < 16)) // a file may hold anything, and one NaN would silence the whole mixer
            sample = 0;
    return decodedCount > 0;
}

/// A damaged file may change its format on the way.
bool PackedAudio::PrepareConverter(const AVFrame& source)
{
    int sourceChannels = source.ch_layout.nb_channels;
    if (converter && source.format == inputFormat && sourceChannels == inputChannels)
        return true;
    AVChannelLayout input{}, output{};
    if (source.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
        av_channel_layout_default(&input, sourceChannels);
    else
        av_channel_layout_copy(&input, &source.ch_layout);
    av_channel_layout_default(&output, channels);
    swr_free(&converter);
    bool ready = swr_alloc_set_opts2(&converter, &output, AV_SAMPLE_FMT_FLT, sampleRate, &input,
                                     static_cast<AVSampleFormat>(source.format), sampleRate, 0, nullptr) >= 0 &&
                 swr_init(converter) >= 0;
    av_channel_layout_uninit(&input);
    if (!ready)
        swr_free(&converter);
    inputFormat = source.format;
    inputChannels = sourceChannels;
    return ready;
}

} // namespace engine

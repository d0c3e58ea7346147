#include "engine/audio/PackedAudio.h"

#include "engine/audio/MediaFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <string_view>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavcodec/vorbis_parser.h>
#include <libswresample/swresample.h>
}

namespace engine {
namespace {

/// Formats that contain the sound itself. Others, such as playlists, could make the program open other files.
constexpr const char* Formats = "wav,w64,aiff,caf,au,mp3,ogg,flac,aac,mov,matroska";

/// Packets that are decoded before the wanted one. MP3 frames use bits of up to nine frames before them, Opus needs 80
/// ms, others need less.
constexpr std::size_t PacketsToSettle = 12;

constexpr double LongestSeconds = 12 * 3600;

std::uint32_t LittleEndian(const std::uint8_t* bytes)
{
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | static_cast<std::uint32_t>(bytes[3]) << 24;
}

/// Returns how many frames to leave out at the beginning and at the end of a packet, according to its container.
std::pair<std::uint32_t, std::uint32_t> Padding(const AVPacket& packet)
{
    std::size_t size = 0;
    const std::uint8_t* data = av_packet_get_side_data(&packet, AV_PKT_DATA_SKIP_SAMPLES, &size);
    return data && size >= 8 ? std::pair{LittleEndian(data), LittleEndian(data + 4)} : std::pair{0u, 0u};
}

/// Calculates how many frames each packet contains, because the times in containers are inexact. In Ogg files, times
/// are late where short packets follow long ones, which drums cause. The same holds for files that were converted from
/// these. Matroska rounds times to milliseconds.
class PacketLengths {
public:
    explicit PacketLengths(const AVStream& stream)
        : parameters(stream.codecpar), unit(stream.time_base),
          rounding(av_rescale_q_rnd(1, unit, {1, parameters->sample_rate}, AV_ROUND_UP))
    {
        if (parameters->codec_id == AV_CODEC_ID_VORBIS)
            vorbis = av_vorbis_parse_init(parameters->extradata, parameters->extradata_size);
    }
    PacketLengths(const PacketLengths&) = delete;
    ~PacketLengths() { av_vorbis_parse_free(&vorbis); }

    /// Returns the position of the next packet in the clip. `declared` is the position according to the container.
    std::int64_t Place(const AVPacket& packet, std::int64_t declared)
    {
        const int before = std::exchange(length, Length(packet));
        if (vorbis && before < 0)
            declared = std::min<std::int64_t>(declared, -length); // the first packet only prepares the second one
        // Small differences are inexact times. If a packet is missing, the difference is at least its whole length.
        const bool follows = before > 0 && (vorbis || std::abs(declared - end) <= before / 2 + rounding);
        const std::int64_t position = follows ? end : declared;
        end = position + length;
        return position;
    }

private:
    int Length(const AVPacket& packet) const
    {
        int known = vorbis ? av_vorbis_parse_frame(vorbis, packet.data, packet.size)
                           : av_get_audio_frame_duration2(parameters, packet.size);
        if (known == 0) // Opus: only the container has the length
            known = static_cast<int>(av_rescale_q(packet.duration, unit, {1, parameters->sample_rate}));
        return std::max(0, known);
    }

    AVCodecParameters* parameters;
    AVRational unit;       ///< of the times in the container
    std::int64_t rounding; ///< largest rounding error of these times, in frames
    AVVorbisParseContext* vorbis = nullptr;
    std::int64_t end = 0;
    int length = -1; ///< of the previous packet; 0 if unknown, -1 if there was none
};

/// Returns the length that the file declares, or 0 if there is none or FFmpeg has only estimated it.
double DeclaredSeconds(const AVFormatContext& file, const AVStream& stream)
{
    bool isKnown = stream.duration != AV_NOPTS_VALUE && file.duration_estimation_method != AVFMT_DURATION_FROM_BITRATE;
    return isKnown ? static_cast<double>(stream.duration) * av_q2d(stream.time_base) : 0;
}

} // namespace

Result<std::unique_ptr<PackedAudio>> PackedAudio::Open(std::string_view file)
{
    MediaFile media(file);
    const AVStream* stream = media.Open(Formats) ? media.Find(AVMEDIA_TYPE_AUDIO) : nullptr;
    if (!stream)
        return Error{"not a sound file"};
    const AVCodecParameters& parameters = *stream->codecpar;
    if (parameters.sample_rate < 1000 || parameters.sample_rate > 768000 || parameters.ch_layout.nb_channels < 1)
        return Error{"damaged: no sensible sample rate or channels"};

    std::unique_ptr<PackedAudio> audio(new PackedAudio);
    audio->sampleRate = parameters.sample_rate;
    audio->channels = std::min(parameters.ch_layout.nb_channels, 2);
    if (!audio->ReadPackets(*media.Format(), *stream))
        return Error{"damaged sound file"};
    // Rejects incomplete downloads, because their song would end early.
    if (audio->frames < 0.98 * DeclaredSeconds(*media.Format(), *stream) * audio->sampleRate - audio->sampleRate / 2)
        return Error{"the sound file is cut off"};
    if (Outcome opened = audio->OpenDecoder(parameters); !opened)
        return Error{opened.Message()};
    return audio;
}

/// Reads the packets of the stream into memory, and calculates the position of each one in the clip.
bool PackedAudio::ReadPackets(AVFormatContext& file, const AVStream& stream)
{
    const std::string_view format = file.iformat->name;
    const auto longest = static_cast<std::int64_t>(LongestSeconds * sampleRate);
    auto toFrames = [&](std::int64_t time) {
        return std::clamp(av_rescale_q(time, stream.time_base, {1, sampleRate}), -longest, longest);
    };
    std::int64_t origin = 0, end = 0;
    PacketLengths lengths(stream);
    AVPacket* read = av_packet_alloc();
    int error;
    while ((error = av_read_frame(&file, read)) >= 0) {
        if (read->stream_index == stream.index && read->size > 0) {
            std::int64_t position = read->pts == AV_NOPTS_VALUE ? end : toFrames(read->pts);
            auto [skipped, cut] = Padding(*read);
            if (packets.empty()) {
                if (skipped == 0 && position < 0) // Matroska has the exact value only for the whole stream
                    skipped = std::max(0, stream.codecpar->initial_padding);
                origin = skipped > 0 ? position + skipped : std::max<std::int64_t>(position, 0);
                if (format == "aac")
                    origin += 1024; // no value for the padding, but the first frame only prepares the second
            }
            if (format == "ogg")
                // In Ogg, the duration is already cut, and negative for packets behind the end.
                end = position + toFrames(std::int32_t(read->duration));
            else
                end = position + toFrames(read->duration) - cut;
            packets.push_back(
                {lengths.Place(*read, position - origin), bytes.size(), static_cast<std::size_t>(read->size)});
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
    decoder->flags2 |= AV_CODEC_FLAG2_SKIP_MANUAL; // the positions of the packets show what is padding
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
                decodedFirst = frames; // makes the next call seek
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
        avcodec_send_packet(decoder, packet); // the decoder rejects a damaged packet, which leaves a gap
    }
}

bool PackedAudio::Convert(const AVFrame& source)
{
    if (source.nb_samples <= 0 || source.sample_rate != sampleRate || !PrepareConverter(source))
        return false;

    // Some containers round times to milliseconds, so differences of up to 2 ms are ignored.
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

/// Creates a converter for the format of this frame. In a damaged file, the format may change between frames.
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

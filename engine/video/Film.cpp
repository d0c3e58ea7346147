/*
 * Reads a film from memory with FFmpeg and turns its video stream into texels, one picture at a
 * time. Opening checks the container, size and length before it sets up the decoder. Next then
 * feeds packets to the decoder until a picture is late enough, and converts that one. Seek moves
 * the file position and empties the decoder, so the following Next continues from there. Callers
 * use seconds of the sound, which are converted from and to stream time here.
 */
#include "engine/video/Film.h"

#include "engine/audio/MediaFile.h"
#include "engine/graphics/Texture.h"

#include <algorithm>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavutil/opt.h>
#include <libavutil/parseutils.h>
#include <libswscale/swscale.h>
}

namespace engine {
namespace {

/// Formats whose files contain the whole film. Playlists and the like could refer to other files.
constexpr const char* Formats = "mov,matroska,ogg,avi";
/// The codecs that films use today. FFmpeg knows hundreds more; they are excluded because films can come from outside.
constexpr const char* Decoders = "h264,hevc,vp8,vp9,av1,libdav1d,mpeg4,theora";
constexpr int LargestSide = 4096;
constexpr double LongestSeconds = 3 * 3600;

double Seconds(std::int64_t time, AVRational base)
{
    // A stream without a time counts as starting at 0.
    return time == AV_NOPTS_VALUE ? 0 : static_cast<double>(time) * av_q2d(base);
}

/// Reads the size of the middle part from the film's tag, as in "middle=540x720". Returns (0, 0) if there is none.
Vec2 MiddleOf(const AVStream& stream)
{
    const AVDictionaryEntry* tag = av_dict_get(stream.metadata, "middle", nullptr, 0);
    int width = 0, height = 0;
    const bool isSize = tag && av_parse_video_size(&width, &height, tag->value) >= 0;
    return isSize ? Vec2{float(width), float(height)} : Vec2();
}

class DecodedFilm final : public Film {
public:
    // The parameter is already moved from when `file` is built, hence `this->bytes`. This relies
    // on `bytes` being declared before `file`.
    explicit DecodedFilm(std::shared_ptr<const std::string> bytes) : bytes(std::move(bytes)), file(*this->bytes) {}
    ~DecodedFilm() override
    {
        // These functions accept null, so a film that failed halfway through Open can be destroyed
        // too.
        sws_freeContext(scaler);
        av_frame_free(&frame);
        av_packet_free(&packet);
        avcodec_free_context(&decoder);
    }

    Outcome Open();
    bool Next(double time, Picture& picture) override;
    void Seek(double time) override;

private:
    Outcome OpenDecoder();
    bool DecodeNext();
    // If the sound starts at 0.5 s, a picture stamped 2 s appears at 1.5 s.
    double FrameTime() const { return Seconds(frame->best_effort_timestamp, stream->time_base) - soundStart; }
    bool Convert(std::vector<uint32_t>& texels);

    std::shared_ptr<const std::string> bytes;
    MediaFile file;
    AVStream* stream = nullptr;
    AVCodecContext* decoder = nullptr;
    AVPacket* packet = av_packet_alloc();
    AVFrame* frame = av_frame_alloc();
    SwsContext* scaler = nullptr;
    double soundStart = 0, pictureSeconds = 0;
    bool isDrained = false;
};

Outcome DecodedFilm::Open()
{
    stream = file.Open(Formats, Decoders) ? file.Find(AVMEDIA_TYPE_VIDEO) : nullptr;
    if (!stream)
        return Error{"not a film"};
    width = stream->codecpar->width;
    height = stream->codecpar->height;
    if (width < 1 || height < 1 || width > LargestSide || height > LargestSide)
        return Error{"a film without a sensible size"};
    middle = MiddleOf(*stream);
    const AVStream* sound = file.Find(AVMEDIA_TYPE_AUDIO);
    const AVStream* clock = sound ? sound : stream;
    soundStart = Seconds(clock->start_time, clock->time_base);
    // Either duration may be unknown. The container's is then hugely negative and the stream's
    // becomes 0, so the larger one wins.
    length = std::max(static_cast<double>(file.Format()->duration) / AV_TIME_BASE,
                      Seconds(stream->duration, stream->time_base));
    if (!(length > 0) || length > LongestSeconds)
        return Error{"a film without a sensible length"};
    const double rate = av_q2d(stream->avg_frame_rate);
    // A rate of 50 gives 0.02 s. An unknown rate, or one of at most 1 per second, gives 0.04 s.
    pictureSeconds = rate > 1 ? 1 / rate : 0.04;
    return OpenDecoder();
}

Outcome DecodedFilm::OpenDecoder()
{
    const AVCodec* codec = avcodec_find_decoder(stream->codecpar->codec_id);
    decoder = codec ? avcodec_alloc_context3(codec) : nullptr;
    if (!decoder || avcodec_parameters_to_context(decoder, stream->codecpar) < 0)
        return Error{"unknown kind of film"};
    // The list and the limits must be set before avcodec_open2, which checks the codec against the
    // list.
    av_opt_set(decoder, "codec_whitelist", Decoders, 0);
    decoder->thread_count = 2;
    // Limits the pictures themselves, whose size can differ from the one that Open checked.
    decoder->max_pixels = std::int64_t(LargestSide) * LargestSide;
    if (avcodec_open2(decoder, codec, nullptr) < 0)
        return Error{"a damaged film"};
    return Done{};
}

bool DecodedFilm::DecodeNext()
{
    while (true) {
        av_frame_unref(frame);
        const int error = avcodec_receive_frame(decoder, frame);
        if (error >= 0)
            return true;
        // EAGAIN means that the decoder needs another packet. Everything else ends the loop,
        // including the end that is reported after draining.
        if (error != AVERROR(EAGAIN) || isDrained)
            return false;
        if (av_read_frame(file.Format(), packet) < 0) {
            isDrained = true;
            // A null packet makes the decoder hand out the pictures it still holds, so the last
            // ones aren't lost.
            avcodec_send_packet(decoder, nullptr);
            continue;
        }
        if (packet->stream_index == stream->index)
            // A damaged packet is refused, and the picture before it stays visible.
            avcodec_send_packet(decoder, packet);
        av_packet_unref(packet);
    }
}

bool DecodedFilm::Next(double time, Picture& picture)
{
    // A picture is visible for `pictureSeconds`. At 25 per second and time 1.0, one from 0.90
    // ended at 0.94 and is skipped, while one from 0.98 lasts until 1.02 and is returned.
    do {
        if (!DecodeNext())
            return false;
    } while (FrameTime() + pictureSeconds <= time);
    picture.time = FrameTime();
    return Convert(picture.texels);
}

/// Converts the decoded picture for a texture. Turns it over, because films begin with the top row and textures with
/// the bottom one.
bool DecodedFilm::Convert(std::vector<uint32_t>& texels)
{
    const AVPixelFormat format = Texture::HasBlueFirst() ? AV_PIX_FMT_BGRA : AV_PIX_FMT_RGBA;
    // The fast way needs a width that is a multiple of 8.
    const int way = width % 8 == 0 ? SWS_BILINEAR : SWS_BILINEAR | SWS_ACCURATE_RND;
    // The context is reused until the size or format of the frames changes. The output keeps the
    // size from Open, so the texture always fits.
    scaler = sws_getCachedContext(scaler, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format), width,
                                  height, format, way, nullptr, nullptr, nullptr);
    if (!scaler)
        return false;
    texels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    const int stride = width * 4;
    // Writing begins at the last row and moves back by one row each time. For 4x3 pixels the
    // stride is 16 bytes, so rows go to offsets 32, 16 and 0.
    std::uint8_t* const last[4] = {reinterpret_cast<std::uint8_t*>(texels.data()) +
                                   static_cast<std::size_t>(height - 1) * static_cast<std::size_t>(stride)};
    const int upwards[4] = {-stride};
    sws_scale(scaler, frame->data, frame->linesize, 0, frame->height, last, upwards);
    return true;
}

void DecodedFilm::Seek(double time)
{
    isDrained = false;
    // Reverses FrameTime. The search goes backward to a key frame, so decoding can resume at or
    // before the wanted time, and Next skips the pictures in between.
    const double target = (time + soundStart) / av_q2d(stream->time_base);
    if (av_seek_frame(file.Format(), stream->index, static_cast<std::int64_t>(target), AVSEEK_FLAG_BACKWARD) < 0)
        av_seek_frame(file.Format(), stream->index, 0, AVSEEK_FLAG_BACKWARD);
    // Drops pictures from the old position, and lets a drained decoder accept packets again.
    avcodec_flush_buffers(decoder);
}

} // namespace

Result<std::unique_ptr<Film>> Film::Open(std::shared_ptr<const std::string> bytes)
{
    auto film = std::make_unique<DecodedFilm>(std::move(bytes));
    if (Outcome opened = film->Open(); !opened)
        return Error{opened.Message()};
    return std::unique_ptr<Film>(std::move(film));
}

} // namespace engine

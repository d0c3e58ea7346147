/*
 * Encodes and decodes songs with FFmpeg's libraries. WriteOgg sets up the container and the
 * encoder, writes the header, lets Encode push the samples through while Drain moves finished
 * packets to the file, and then writes the trailer. Only after that does the temporary file take
 * the place of the real one. ReadOgg goes the other way, from packets to frames to samples, and
 * cuts the padding at the end. The small owner types free FFmpeg's objects on every return.
 */
#include "tools/songs/OggFile.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <memory>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
}

namespace rvx::songs {

namespace {

engine::Error Failure(const std::string& what, int code)
{
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(code, reason, sizeof reason);
    return engine::Error{fmt::format("{}: {}", what, reason)};
}

// FFmpeg's functions take the address of a pointer and set it to null. Here that is the parameter,
// a copy, which is enough because the unique_ptr is done with its own.
struct Freed {
    void operator()(AVCodecContext* context) const { avcodec_free_context(&context); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
};
using Codec = std::unique_ptr<AVCodecContext, Freed>;
using Frame = std::unique_ptr<AVFrame, Freed>;
using Packet = std::unique_ptr<AVPacket, Freed>;

struct OutputFile {
    AVFormatContext* format = nullptr;
    ~OutputFile()
    {
        // Freeing the format context doesn't close the file, so this must come first. After a
        // successful write the pointer is already null, and nothing is closed twice.
        if (format && format->pb)
            avio_closep(&format->pb);
        avformat_free_context(format);
    }
};

struct InputFile {
    AVFormatContext* format = nullptr;
    ~InputFile() { avformat_close_input(&format); }
};

// Writes all packets that the encoder has ready. Returns 0 when it needs more input or has been
// emptied, and a negative code on failure.
int Drain(AVCodecContext* codec, AVFormatContext* format, AVPacket* packet)
{
    while (true) {
        int code = avcodec_receive_packet(codec, packet);
        if (code == AVERROR(EAGAIN) || code == AVERROR_EOF)
            return 0;
        if (code < 0)
            return code;
        // The encoder counts in samples, but the muxer may have chosen another time base for the
        // stream when the header was written.
        av_packet_rescale_ts(packet, codec->time_base, format->streams[0]->time_base);
        // The call takes over the packet's data and leaves it blank, so the same packet can be
        // filled again.
        if (code = av_interleaved_write_frame(format, packet); code < 0)
            return code;
    }
}

int Encode(const Stereo& sound, AVCodecContext* codec, AVFormatContext* format)
{
    Packet packet(av_packet_alloc());
    for (size_t at = 0; at < sound.Frames();) {
        // Each round needs a new frame, because the encoder may still hold a reference to the last
        // one.
        Frame frame(av_frame_alloc());
        // The last frame may be shorter. With a frame size of 64, 150 samples are sent as 64, 64
        // and 22.
        frame->nb_samples = static_cast<int>(std::min<size_t>(codec->frame_size, sound.Frames() - at));
        frame->format = codec->sample_fmt;
        frame->sample_rate = sampleRate;
        av_channel_layout_copy(&frame->ch_layout, &codec->ch_layout);
        if (int code = av_frame_get_buffer(frame.get(), 0); code < 0)
            return code;
        std::copy_n(sound.left.data() + at, frame->nb_samples, reinterpret_cast<float*>(frame->data[0]));
        std::copy_n(sound.right.data() + at, frame->nb_samples, reinterpret_cast<float*>(frame->data[1]));
        // The time base is one sample, so the position in the sound is also the timestamp.
        frame->pts = static_cast<int64_t>(at);
        at += frame->nb_samples;
        if (int code = avcodec_send_frame(codec, frame.get()); code < 0)
            return code;
        if (int code = Drain(codec, format, packet.get()); code < 0)
            return code;
    }
    // A null frame tells the encoder that the input has ended. Without it, the packets that it
    // still holds would be lost.
    if (int code = avcodec_send_frame(codec, nullptr); code < 0)
        return code;
    return Drain(codec, format, packet.get());
}

} // namespace

engine::Outcome WriteOgg(const std::string& path, const Stereo& sound, double quality)
{
    const AVCodec* encoder = avcodec_find_encoder_by_name("libvorbis");
    if (!encoder)
        return engine::Error{"FFmpeg's libraries have no Vorbis encoder"};
    // The temporary file is in the same directory, so that it can be renamed instead of copied.
    std::string temporary = path + ".new";
    OutputFile file;
    if (int code = avformat_alloc_output_context2(&file.format, nullptr, "ogg", temporary.c_str()); code < 0)
        return Failure(path, code);
    file.format->flags |= AVFMT_FLAG_BITEXACT; // a fixed serial number instead of a random one

    Codec codec(avcodec_alloc_context3(encoder));
    codec->sample_rate = sampleRate;
    codec->sample_fmt = AV_SAMPLE_FMT_FLTP;
    codec->time_base = {1, sampleRate};
    codec->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_BITEXACT;
    // Applies because of the QSCALE flag. FFmpeg expects the quality in its lambda units, 118 for
    // each step, so 5 becomes 590.
    codec->global_quality = static_cast<int>(quality * FF_QP2LAMBDA);
    av_channel_layout_default(&codec->ch_layout, 2);
    if (int code = avcodec_open2(codec.get(), encoder, nullptr); code < 0)
        return Failure(path, code);

    AVStream* stream = avformat_new_stream(file.format, nullptr);
    stream->time_base = codec->time_base;
    // Must follow avcodec_open2, which creates the Vorbis headers that the container needs.
    avcodec_parameters_from_context(stream->codecpar, codec.get());
    // From here on, each step runs only if those before it succeeded, so that all failures reach
    // the removal of the temporary file below.
    int code = avio_open(&file.format->pb, temporary.c_str(), AVIO_FLAG_WRITE);
    if (code >= 0)
        code = avformat_write_header(file.format, nullptr);
    if (code >= 0)
        code = Encode(sound, codec.get(), file.format);
    if (code >= 0)
        code = av_write_trailer(file.format);
    // Closing writes out what is still buffered and can fail, so it is done before the file is
    // renamed and its result is checked.
    if (code >= 0)
        code = avio_closep(&file.format->pb);
    std::error_code error;
    if (code >= 0)
        std::filesystem::rename(temporary, path, error);
    if (code < 0 || error) {
        std::error_code ignored;
        std::filesystem::remove(temporary, ignored);
        return code < 0 ? Failure(path, code) : engine::Error{fmt::format("{}: {}", path, error.message())};
    }
    return engine::Done{};
}

engine::Result<Stereo> ReadOgg(const std::string& path)
{
    InputFile file;
    if (int code = avformat_open_input(&file.format, path.c_str(), nullptr, nullptr); code < 0)
        return Failure(path, code);
    if (int code = avformat_find_stream_info(file.format, nullptr); code < 0)
        return Failure(path, code);
    const AVCodec* decoder = nullptr;
    int stream = av_find_best_stream(file.format, AVMEDIA_TYPE_AUDIO, -1, -1, &decoder, 0);
    if (stream < 0)
        return Failure(path, stream);
    Codec codec(avcodec_alloc_context3(decoder));
    avcodec_parameters_to_context(codec.get(), file.format->streams[stream]->codecpar);
    if (int code = avcodec_open2(codec.get(), decoder, nullptr); code < 0)
        return Failure(path, code);
    // The loop below reads two separate planes of floats, so any other layout would be misread.
    if (codec->sample_fmt != AV_SAMPLE_FMT_FLTP || codec->ch_layout.nb_channels != 2 ||
        codec->sample_rate != sampleRate)
        return engine::Error{path + ": not a stereo song at 48 kHz"};

    Stereo sound;
    Packet packet(av_packet_alloc());
    Frame frame(av_frame_alloc());
    bool more = true;
    while (more) {
        int code = av_read_frame(file.format, packet.get());
        more = code >= 0;
        if (more && packet->stream_index != stream) {
            av_packet_unref(packet.get());
            continue;
        }
        // When no more packets can be read, the last round sends null, and the decoder hands out
        // the frames that it has kept back.
        if (avcodec_send_packet(codec.get(), more ? packet.get() : nullptr) < 0)
            return engine::Error{path + ": damaged"};
        av_packet_unref(packet.get());
        // One packet can give no frame or several. The loop ends when the decoder wants more
        // input.
        while (avcodec_receive_frame(codec.get(), frame.get()) >= 0) {
            const float* left = reinterpret_cast<const float*>(frame->data[0]);
            const float* right = reinterpret_cast<const float*>(frame->data[1]);
            sound.left.insert(sound.left.end(), left, left + frame->nb_samples);
            sound.right.insert(sound.right.end(), right, right + frame->nb_samples);
        }
    }
    // The padding may begin before the last block, but the decoder only removes it from the last one.
    size_t frames = static_cast<size_t>(std::max<int64_t>(0, file.format->streams[stream]->duration));
    // The stream's duration is in samples here. If it is 100000 and 100032 were decoded, the last
    // 32 are dropped. The minimum keeps the sound from being extended if fewer were decoded.
    sound.left.resize(std::min(frames, sound.Frames()));
    sound.right.resize(sound.left.size());
    return sound;
}

} // namespace rvx::songs

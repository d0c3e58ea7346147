/*
 * Encodes interleaved float samples with FFmpeg and writes the packets into a container file.
 * Create opens the codec, the file and its header. Write collects samples and encodes them as soon
 * as a full frame of the encoder is waiting, and Finish encodes the rest, drains the encoder and
 * writes the trailer. The first failure is kept in the encoder's error field, which makes later
 * writes do nothing until Finish reports it.
 */
#include "engine/audio/SoundFile.h"

#include "engine/base/Files.h"

#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

namespace {

struct Kind {
    const char* container;
    const char* encoder; ///< FFmpeg's own encoder for Vorbis is experimental
};

Kind KindOf(SoundCodec codec)
{
    switch (codec) {
    case SoundCodec::Amr:
        return {"3gp", "libopencore_amrnb"};
    case SoundCodec::Vorbis:
        return {"ogg", "libvorbis"};
    default:
        return {"mp4", "aac"};
    }
}

} // namespace

struct SoundFile::Encoder {
    std::string path;
    AVFormatContext* file = nullptr;
    AVCodecContext* codec = nullptr;
    AVFrame* frame = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    // Interleaved like the input of Write. Encode removes from the front what it has put into a
    // frame.
    std::vector<float> waiting; ///< samples for less than one frame of the encoder
    // Frames encoded so far for each channel, which is also the timestamp of the next frame.
    int64_t written = 0;
    int error = 0;
    bool isFinished = false;

    // The output must be closed before its context is freed, because the context holds the pointer
    // to it. Deleting comes last, when the file is no longer open.
    ~Encoder()
    {
        if (file && file->pb)
            avio_closep(&file->pb);
        avformat_free_context(file);
        avcodec_free_context(&codec);
        av_frame_free(&frame);
        av_packet_free(&packet);
        if (!isFinished)
            (void)DeleteFile(path);
    }

    // Turns an FFmpeg code into an outcome and remembers a failure in error. Codes of 0 and above
    // count as success and leave error as it is.
    Outcome Check(int code)
    {
        if (code >= 0)
            return Done{};
        error = code;
        char reason[AV_ERROR_MAX_STRING_SIZE] = {};
        av_strerror(code, reason, sizeof reason);
        return Error{reason};
    }

    Outcome OpenCodec(const AVCodec* known, const SoundFormat& format, int bitRate)
    {
        // Open may call this twice. Clearing the error of a rejected bit rate is necessary, or
        // Write would ignore all samples although the second attempt succeeded.
        error = 0;
        avcodec_free_context(&codec);
        codec = avcodec_alloc_context3(known);
        codec->sample_rate = format.sampleRate;
        codec->sample_fmt = AV_SAMPLE_FMT_FLTP;
        codec->time_base = {1, format.sampleRate};
        codec->bit_rate = bitRate;
        // Such containers, mp4 for example, keep the codec's setup data in their header instead of
        // repeating it in the stream, so the encoder must know this before it is opened.
        if (file->oformat->flags & AVFMT_GLOBALHEADER)
            codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        av_channel_layout_default(&codec->ch_layout, format.channels);
        return Check(avcodec_open2(codec, known, nullptr));
    }

    Outcome Open(const SoundFormat& format)
    {
        av_log_set_level(AV_LOG_QUIET); // no messages of FFmpeg: failures are returned
        const Kind kind = KindOf(format.codec);
        const AVCodec* known = avcodec_find_encoder_by_name(kind.encoder);
        // An encoder with another sample format would read past the end of the samples.
        if (!known || known->sample_fmts[0] != AV_SAMPLE_FMT_FLTP)
            return Error{std::string("there is no encoder ") + kind.encoder + " here"};
        if (Outcome made = Check(avformat_alloc_output_context2(&file, nullptr, kind.container, nullptr)); !made)
            return made;
        // Vorbis allows a range of bit rates for each sample rate. If the encoder rejects the wanted one, its default
        // is used.
        if (Outcome opened = OpenCodec(known, format, format.bitRate); !opened)
            if (opened = OpenCodec(known, format, 0); !opened)
                return opened;
        AVStream* stream = avformat_new_stream(file, nullptr);
        stream->time_base = codec->time_base;
        avcodec_parameters_from_context(stream->codecpar, codec);
        int code = avio_open(&file->pb, path.c_str(), AVIO_FLAG_WRITE);
        if (code >= 0)
            code = avformat_write_header(file, nullptr);
        return Check(code);
    }

    /// Encodes the next frame from the waiting samples. The encoders expect the channels one after the other, not
    /// interleaved.
    int Encode(int frames)
    {
        const int channels = codec->ch_layout.nb_channels;
        // Drops the buffer of the previous frame, which the encoder may still refer to, so that
        // av_frame_get_buffer allocates a new one. It also clears the fields, which is why they
        // are set again here.
        av_frame_unref(frame);
        frame->nb_samples = frames;
        frame->format = codec->sample_fmt;
        frame->sample_rate = codec->sample_rate;
        av_channel_layout_copy(&frame->ch_layout, &codec->ch_layout);
        if (int code = av_frame_get_buffer(frame, 0); code < 0)
            return code;
        // In stereo, frame 3 of channel 1 comes from waiting[3 * 2 + 1], that is index 7.
        for (int channel = 0; channel < channels; ++channel)
            for (int i = 0; i < frames; ++i)
                reinterpret_cast<float*>(frame->data[channel])[i] = waiting[i * channels + channel];
        waiting.erase(waiting.begin(), waiting.begin() + frames * channels);
        frame->pts = written;
        written += frames;
        return Send(frame);
    }

    // Passes a frame to the encoder and writes all packets that are ready. There may be none,
    // since encoders hold frames back. Null says that no more frames follow, and the loop then
    // runs until AVERROR_EOF.
    int Send(const AVFrame* next)
    {
        if (int code = avcodec_send_frame(codec, next); code < 0)
            return code;
        while (true) {
            int code = avcodec_receive_packet(codec, packet);
            if (code == AVERROR(EAGAIN) || code == AVERROR_EOF)
                return 0;
            if (code >= 0) {
                // The codec counts in samples, but writing the header may have given the stream
                // another time base, so it is read from the stream here.
                av_packet_rescale_ts(packet, codec->time_base, file->streams[0]->time_base);
                code = av_interleaved_write_frame(file, packet);
            }
            if (code < 0)
                return code;
        }
    }
};

SoundFile::SoundFile() : encoder(std::make_unique<Encoder>()) {}
SoundFile::~SoundFile() = default;

Result<std::unique_ptr<SoundFile>> SoundFile::Create(const std::string& path, const SoundFormat& format)
{
    std::unique_ptr<SoundFile> sound(new SoundFile);
    sound->encoder->path = path;
    if (Outcome opened = sound->encoder->Open(format); !opened)
        return Error{opened.Message()};
    return sound;
}

void SoundFile::Write(const float* samples, int frames)
{
    Encoder& to = *encoder;
    if (to.error)
        return;
    const int channels = to.codec->ch_layout.nb_channels;
    to.waiting.insert(to.waiting.end(), samples, samples + frames * channels);
    // With AAC's 1024 frames and stereo, 3000 waiting values give one encoded frame of 2048
    // values, and 952 values keep waiting. A failure ends the loop through error.
    while (to.error == 0 && int(to.waiting.size()) >= to.codec->frame_size * channels)
        (void)to.Check(to.Encode(to.codec->frame_size));
}

Outcome SoundFile::Finish()
{
    Encoder& to = *encoder;
    int code = to.error;
    // The last frame may be shorter than frame_size. It must be sent before the null frame, after
    // which the encoder accepts no more.
    if (code >= 0 && !to.waiting.empty())
        code = to.Encode(int(to.waiting.size()) / to.codec->ch_layout.nb_channels);
    if (code >= 0)
        code = to.Send(nullptr);
    if (code >= 0)
        code = av_write_trailer(to.file);
    if (code >= 0)
        code = avio_closep(&to.file->pb);
    // Only success in each step, including closing, keeps the file. Otherwise the destructor
    // deletes it.
    to.isFinished = code >= 0;
    return to.Check(code);
}

} // namespace engine

/*
 * Makes sample data by formula and encodes it in memory with FFmpeg. Encode sets up an encoder and
 * a container, converts the float samples to the encoder's format piece by piece, and moves
 * finished packets into the container after each piece. The order matters: the header comes before
 * the packets, the encoder is flushed before the trailer, and the bytes are taken once the trailer
 * is written. An FFmpeg call that fails within Check ends the test with an exception.
 */
#include "tests/engine/audio/TestSounds.h"

#include <cmath>
#include <cstring>
#include <stdexcept>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
}

namespace engine::test {

std::vector<float> Stereo(const std::vector<float>& left)
{
    std::vector<float> stereo;
    for (float sample : left)
        stereo.insert(stereo.end(), {sample, -sample});
    return stereo;
}

std::vector<float> Sine(int frames, double cyclesPerFrame, float volume)
{
    std::vector<float> samples(frames);
    for (int i = 0; i < frames; ++i)
        samples[i] = volume * static_cast<float>(std::sin(2 * M_PI * cyclesPerFrame * i));
    return samples;
}

AudioClipRef Staircase(int frames, int sampleRate)
{
    std::vector<float> samples(frames);
    for (int i = 0; i < frames; ++i)
        samples[i] = StairOf(i);
    return AudioClip::FromSamples("stairs", sampleRate, 1, std::move(samples));
}

namespace {

// FFmpeg's functions return negative numbers for errors. Some return a positive number on success,
// so this doesn't compare with zero.
void Check(int result)
{
    if (result < 0)
        throw std::runtime_error("a test sound can't be encoded");
}

void WritePackets(AVFormatContext* file, AVCodecContext* encoder, AVPacket* packet)
{
    const bool isUneven = std::strcmp(file->oformat->name, "webm") == 0;
    // A negative result ends the loop: either the encoder wants more input first or, after the
    // flush, it has nothing left.
    while (avcodec_receive_packet(encoder, packet) >= 0) {
        // Delays every fifth packet by 9 ms. At 48000 frames a second and 960 frames a packet, the
        // packet at 3840 moves by 432 to 4272. This must happen before the rescaling, while times
        // still count in samples.
        if (isUneven && packet->pts / packet->duration % 5 == 4)
            // Uneven times, as in films whose sound comes from Ogg files
            packet->pts = packet->dts += encoder->sample_rate * 9 / 1000;
        // Writing the header may have changed the stream's time base, so times are converted from
        // the encoder's units to those of the stream.
        av_packet_rescale_ts(packet, encoder->time_base, file->streams[0]->time_base);
        // This call takes over the packet's data and leaves it blank, so the same packet can
        // receive the next data.
        Check(av_interleaved_write_frame(file, packet));
    }
}

} // namespace

std::string Encode(const std::string& format, const std::string& codecName, int sampleRate,
                   const std::vector<float>& stereo)
{
    const AVCodec* codec = avcodec_find_encoder_by_name(codecName.c_str());
    AVCodecContext* encoder = avcodec_alloc_context3(codec);
    AVFormatContext* file = nullptr;
    Check(avformat_alloc_output_context2(&file, nullptr, format.c_str(), nullptr));
    // Takes the first format that the encoder lists. The converter below turns the float samples
    // into it.
    encoder->sample_fmt = codec->sample_fmts[0];
    encoder->sample_rate = sampleRate;
    encoder->time_base = {1, sampleRate};
    encoder->bit_rate = 192000;
    av_channel_layout_default(&encoder->ch_layout, 2);
    // Some containers keep the codec's setup in their own header. The encoder must know this
    // before it is opened.
    if (file->oformat->flags & AVFMT_GLOBALHEADER)
        encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Check(avcodec_open2(encoder, codec, nullptr));
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = encoder->time_base;
    Check(avcodec_parameters_from_context(stream->codecpar, encoder));
    // The container is written to a growing buffer in memory instead of a file.
    Check(avio_open_dyn_buf(&file->pb));
    Check(avformat_write_header(file, nullptr));

    SwrContext* converter = nullptr;
    // Rate and channels are the same on both sides, so only the sample format changes and each
    // call can return as many frames as it takes.
    Check(swr_alloc_set_opts2(&converter, &encoder->ch_layout, encoder->sample_fmt, sampleRate, &encoder->ch_layout,
                              AV_SAMPLE_FMT_FLT, sampleRate, 0, nullptr));
    Check(swr_init(converter));
    AVPacket* packet = av_packet_alloc();
    int total = static_cast<int>(stereo.size() / 2);
    // Encoders with a fixed frame size must get just that many frames at once, except in the last
    // piece. With a size of 1152, 2500 frames become 1152, 1152 and 196.
    int atOnce = encoder->frame_size > 0 ? encoder->frame_size : 1024;
    for (int first = 0; first < total; first += atOnce) {
        AVFrame* frame = av_frame_alloc();
        frame->nb_samples = std::min(atOnce, total - first);
        frame->format = encoder->sample_fmt;
        frame->sample_rate = sampleRate;
        frame->pts = first;
        Check(av_channel_layout_copy(&frame->ch_layout, &encoder->ch_layout));
        // The buffer's size follows from the count, format and channels, so these are set first.
        Check(av_frame_get_buffer(frame, 0));
        auto* input = reinterpret_cast<const std::uint8_t*>(stereo.data() + first * 2);
        Check(swr_convert(converter, frame->extended_data, frame->nb_samples, &input, frame->nb_samples));
        Check(avcodec_send_frame(encoder, frame));
        WritePackets(file, encoder, packet);
        av_frame_free(&frame);
    }
    // A null frame tells the encoder that the sound ends, so that it gives out the packets it
    // still holds back.
    Check(avcodec_send_frame(encoder, nullptr));
    WritePackets(file, encoder, packet);
    Check(av_write_trailer(file));

    std::uint8_t* written = nullptr;
    // Closing the buffer hands its memory over to this function, which copies the bytes and then
    // frees it.
    int size = avio_close_dyn_buf(file->pb, &written);
    std::string bytes(reinterpret_cast<char*>(written), size);
    av_free(written);
    av_packet_free(&packet);
    swr_free(&converter);
    avcodec_free_context(&encoder);
    avformat_free_context(file);
    return bytes;
}

} // namespace engine::test

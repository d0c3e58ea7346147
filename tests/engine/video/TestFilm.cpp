/*
 * Encodes a film in memory with libav and returns its bytes. Each picture is one even grey and
 * each sound sample one step of a ramp, and both start again every second, so that a test can read
 * the time from a pixel or a sample. MakeFilm writes the header first, then each picture followed
 * by its share of sound, then what the encoder still holds, and the trailer last. TimeOfPicture
 * turns the grey back into a time.
 */
#include "tests/engine/video/TestFilm.h"

#include <cmath>
#include <cstring>
#include <stdexcept>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine::test {

namespace {

// The 25 greys of a second run from 20 to 20 + 24 * 8 = 212, inside the range of 16 to 235 that
// video brightness uses. Steps of 8 leave room for small coding errors, which TimeOfPicture rounds
// away.
constexpr int Side = 64, SoundRate = 48000, Darkest = 20, Step = 8;

void Check(int result)
{
    if (result < 0)
        throw std::runtime_error("the test's film can't be made");
}

AVCodecContext* OpenEncoder(const AVFormatContext& file)
{
    const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_MPEG4);
    AVCodecContext* encoder = avcodec_alloc_context3(codec);
    encoder->width = encoder->height = Side;
    encoder->pix_fmt = AV_PIX_FMT_YUV420P;
    encoder->time_base = {1, FilmRate};
    encoder->framerate = {FilmRate, 1};
    encoder->gop_size = 12;
    encoder->flags |= AV_CODEC_FLAG_QSCALE;
    encoder->global_quality = FF_QP2LAMBDA;
    // Some containers keep the codec's setup in their header instead of in the pictures. The
    // encoder has to know this before it is opened.
    if (file.oformat->flags & AVFMT_GLOBALHEADER)
        encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Check(avcodec_open2(encoder, codec, nullptr));
    return encoder;
}

// PCM needs no encoder, so the stream's parameters are filled in by hand. This must run after the
// picture stream was added, because WriteSound counts on index 1.
void AddSoundStream(AVFormatContext* file)
{
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = {1, SoundRate};
    AVCodecParameters& sound = *stream->codecpar;
    sound.codec_type = AVMEDIA_TYPE_AUDIO;
    sound.codec_id = AV_CODEC_ID_PCM_S16LE;
    sound.sample_rate = SoundRate;
    sound.format = AV_SAMPLE_FMT_S16;
    sound.bits_per_coded_sample = 16;
    sound.block_align = 2;
    av_channel_layout_default(&sound.ch_layout, 1);
}

void WriteSound(AVFormatContext* file, AVPacket* packet, int picture)
{
    constexpr int Count = SoundRate / FilmRate;
    std::vector<std::int16_t> samples(Count);
    // Picture 10 starts at sample 19200, which is 0.4 of a second, so its first value is 0.36 of
    // full scale. TimeOfSample divides by 0.9 and gets 0.4 again. The factor keeps the ramp below
    // the 16-bit limit.
    for (int i = 0; i < Count; ++i)
        samples[i] = static_cast<std::int16_t>(32768 * 0.9 * ((picture * Count + i) % SoundRate) / SoundRate);
    Check(av_new_packet(packet, Count * 2));
    std::memcpy(packet->data, samples.data(), Count * 2);
    packet->stream_index = 1;
    packet->pts = packet->dts = av_rescale_q(picture * Count, {1, SoundRate}, file->streams[1]->time_base);
    packet->duration = av_rescale_q(Count, {1, SoundRate}, file->streams[1]->time_base);
    packet->flags |= AV_PKT_FLAG_KEY;
    Check(av_interleaved_write_frame(file, packet));
}

void WritePictures(AVFormatContext* file, AVCodecContext* encoder, AVPacket* packet)
{
    while (avcodec_receive_packet(encoder, packet) >= 0) {
        // Writing the header may have changed the stream's time base, so the encoder's times must
        // be converted.
        av_packet_rescale_ts(packet, encoder->time_base, file->streams[0]->time_base);
        Check(av_interleaved_write_frame(file, packet));
    }
}

} // namespace

std::string MakeFilm(const char* container, int seconds, bool hasSound, const char* middle)
{
    AVFormatContext* file = nullptr;
    Check(avformat_alloc_output_context2(&file, nullptr, container, nullptr));
    AVCodecContext* encoder = OpenEncoder(*file);
    AVStream* stream = avformat_new_stream(file, nullptr);
    stream->time_base = encoder->time_base;
    stream->avg_frame_rate = encoder->framerate;
    Check(avcodec_parameters_from_context(stream->codecpar, encoder));
    // A null `middle` adds no entry, so such a film has no tag at all.
    av_dict_set(&stream->metadata, "middle", middle, 0);
    if (hasSound)
        AddSoundStream(file);
    Check(avio_open_dyn_buf(&file->pb));
    Check(avformat_write_header(file, nullptr));

    AVPacket* packet = av_packet_alloc();
    AVFrame* frame = av_frame_alloc();
    frame->width = frame->height = Side;
    frame->format = encoder->pix_fmt;
    frame->quality = encoder->global_quality;
    Check(av_frame_get_buffer(frame, 0));
    for (int i = 0; i < seconds * FilmRate; ++i) {
        // The encoder may still hold a reference to the picture before. Writing into that buffer
        // would change a picture already sent.
        Check(av_frame_make_writable(frame));
        std::memset(frame->data[0], Darkest + i % FilmRate * Step, std::size_t(frame->linesize[0]) * Side);
        for (int plane : {1, 2})
            std::memset(frame->data[plane], 128, std::size_t(frame->linesize[plane]) * Side / 2);
        frame->pts = i;
        Check(avcodec_send_frame(encoder, frame));
        WritePictures(file, encoder, packet);
        if (hasSound)
            WriteSound(file, packet, i);
    }
    // A null frame tells the encoder that no more pictures come, so that it hands out the packets
    // it has held back.
    Check(avcodec_send_frame(encoder, nullptr));
    WritePictures(file, encoder, packet);
    Check(av_write_trailer(file));

    std::uint8_t* written = nullptr;
    const int size = avio_close_dyn_buf(file->pb, &written);
    std::string bytes(reinterpret_cast<char*>(written), std::size_t(size));
    av_free(written);
    av_frame_free(&frame);
    av_packet_free(&packet);
    avcodec_free_context(&encoder);
    avformat_free_context(file);
    return bytes;
}

double TimeOfPicture(int red)
{
    // Undoes the conversion from video brightness to full-range red. Red 98 gives a brightness of
    // about 100.2, which rounds to step 10 and so to 0.4 seconds.
    const double luma = red * 219 / 255.0 + 16;
    return std::round((luma - Darkest) / Step) / FilmRate;
}

} // namespace engine::test

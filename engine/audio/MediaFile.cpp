/*
 * Lets FFmpeg read a file from memory: `Open` gives it an I/O context whose callbacks, `Read` and
 * `Seek`, work on `bytes` and share `position`. The bytes aren't copied, so they must outlive the
 * object.
 */
#include "engine/audio/MediaFile.h"

#include <algorithm>
#include <cstring>

extern "C" {
#include <libavutil/opt.h>
}

namespace engine {

MediaFile::~MediaFile()
{
    // The format goes first, because it reads through `io`. FFmpeg doesn't free an I/O context
    // that it was given, and it may have replaced the buffer, so the current one is freed here.
    avformat_close_input(&format);
    if (io)
        av_freep(&io->buffer);
    avio_context_free(&io);
}

bool MediaFile::Open(const char* formats, const char* decoders)
{
    constexpr int BufferSize = 32768;
    av_log_set_level(AV_LOG_QUIET); // no messages of FFmpeg: failures are returned
    io = avio_alloc_context(static_cast<unsigned char*>(av_malloc(BufferSize)), BufferSize, 0, this, Read, nullptr,
                            Seek);
    format = avformat_alloc_context();
    format->pb = io;
    av_opt_set(format, "format_whitelist", formats, 0);
    if (decoders)
        av_opt_set(format, "codec_whitelist", decoders, 0);
    return avformat_open_input(&format, nullptr, nullptr, nullptr) >= 0 &&
           avformat_find_stream_info(format, nullptr) >= 0;
}

AVStream* MediaFile::Find(AVMediaType kind)
{
    const int index = av_find_best_stream(format, kind, -1, -1, nullptr, 0);
    return index < 0 ? nullptr : format->streams[index];
}

int MediaFile::Read(void* opaque, std::uint8_t* buffer, int size)
{
    auto& file = *static_cast<MediaFile*>(opaque);
    // The subtraction can't wrap around, because `Seek` keeps `position` within the size.
    const std::size_t count = std::min<std::size_t>(size, file.bytes.size() - file.position);
    if (count == 0)
        return AVERROR_EOF;
    std::memcpy(buffer, file.bytes.data() + file.position, count);
    file.position += count;
    return static_cast<int>(count);
}

std::int64_t MediaFile::Seek(void* opaque, std::int64_t offset, int whence)
{
    auto& file = *static_cast<MediaFile*>(opaque);
    const auto size = static_cast<std::int64_t>(file.bytes.size());
    // FFmpeg asks for the size this way; the position must not move.
    if (whence & AVSEEK_SIZE)
        return size;
    whence &= ~AVSEEK_FORCE;
    const std::int64_t base = whence == SEEK_CUR   ? static_cast<std::int64_t>(file.position)
                              : whence == SEEK_END ? size
                                                   : 0;
    // Compares without adding first, so that a huge offset can't overflow. With 100 bytes and the
    // position at 40, `SEEK_CUR` accepts -40 to 60.
    if (offset < -base || offset > size - base)
        return AVERROR(EINVAL);
    file.position = static_cast<std::size_t>(base + offset);
    return base + offset;
}

} // namespace engine

/// A sound or a film that lies in memory, opened to be read packet by packet. For the sources that decode.
#pragma once

#include <cstddef>
#include <string_view>

extern "C" {
#include <libavformat/avformat.h>
}

namespace engine {

class MediaFile {
public:
    explicit MediaFile(std::string_view bytes) : bytes(bytes) {}
    ~MediaFile();
    MediaFile(const MediaFile&) = delete;

    /// False when it is none of these formats, which are FFmpeg's names with commas between. Only the given decoders
    /// look into it, or any of them.
    bool Open(const char* formats, const char* decoders = nullptr);
    /// The best stream of its kind, or none.
    AVStream* Find(AVMediaType kind);
    AVFormatContext* Format() { return format; }

private:
    static int Read(void* opaque, std::uint8_t* buffer, int size);
    static std::int64_t Seek(void* opaque, std::int64_t offset, int whence);

    std::string_view bytes;
    std::size_t position = 0;
    AVIOContext* io = nullptr;
    AVFormatContext* format = nullptr;
};

} // namespace engine

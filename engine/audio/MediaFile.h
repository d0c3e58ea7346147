/// Opens a sound or a film that lies in memory, so that decoders can read it packet by packet.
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

    /// Opens the file. Returns false if it has none of the given formats (FFmpeg's names, separated by commas). If
    /// `decoders` is given, only these are used to examine the file.
    bool Open(const char* formats, const char* decoders = nullptr);
    /// Returns the best stream of this kind, or null if there is none.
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

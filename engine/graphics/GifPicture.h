/// A moving picture from a GIF file. Its frames are stored complete but compressed, because a figure has a dozen such
/// pictures.
#pragma once

#include "engine/base/Result.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

class GifPicture {
public:
    /// Decodes a file of at most 1024 pixels a side and 200 frames. May be called on any thread.
    static Result<std::shared_ptr<const GifPicture>> Decode(std::string_view file);
    ~GifPicture();
    GifPicture(const GifPicture&) = delete;
    GifPicture& operator=(const GifPicture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    size_t FrameCount() const { return frames.size(); }
    float Length() const { return frames.back().end; }            ///< seconds
    float EndOf(size_t frame) const { return frames[frame].end; } ///< seconds after the start
    /// Writes the complete frame to `texels`, in the form that `Texture::ShowNext` expects. Reuses the memory of
    /// `texels`.
    void Unpack(size_t frame, std::vector<uint32_t>& texels) const;

    /// The bytes that all GIF pictures may use together. A file that would exceed them isn't loaded.
    static inline std::atomic<size_t> memoryLimit = size_t(128) << 20;
    static size_t MemoryInUse() { return memoryInUse; }

private:
    friend class GifReader;
    struct Frame {
        float end = 0;
        std::vector<char> packed;
    };

    GifPicture(int width, int height) : width(width), height(height) {}
    Outcome Add(const std::vector<uint32_t>& texels, float seconds);

    static inline std::atomic<size_t> memoryInUse = 0;

    int width, height;
    std::vector<Frame> frames;
};

} // namespace engine

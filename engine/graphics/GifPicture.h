/// A moving picture from a GIF file. Its frames are ready to be shown, but packed: a figure has a dozen such pictures.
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
    /// On any thread. At most 1024 pixels a side and 200 frames.
    static Result<std::shared_ptr<const GifPicture>> Decode(std::string_view file);
    ~GifPicture();
    GifPicture(const GifPicture&) = delete;
    GifPicture& operator=(const GifPicture&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    size_t FrameCount() const { return frames.size(); }
    float Length() const { return frames.back().end; }            ///< seconds
    float EndOf(size_t frame) const { return frames[frame].end; } ///< seconds after the start
    /// The whole picture, for `Texture::ShowNext`. Uses the memory that `texels` brings.
    void Unpack(size_t frame, std::vector<uint32_t>& texels) const;

    /// Bytes that all pictures may hold together. What would go beyond is refused.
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

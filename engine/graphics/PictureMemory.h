/// Limits the memory for pictures from outside. They are compressed: a file of a few kilobytes can ask for gigabytes.
#pragma once

#include "engine/graphics/Bitmap.h"

#include <atomic>
#include <memory>

namespace engine {

class Texture;

/// Decodes a picture that is shown small, and halves its size until no side is longer than `longestSide`. Fails if the
/// picture is larger than 4096 pixels, because icons aren't made that large.
Result<Bitmap> DecodeSmall(std::span<const std::byte> bytes, int longestSide);
Bitmap Shrunk(Bitmap image, int longestSide);

/// The memory that the pictures of a package may use together. Can be used on any thread.
class PictureMemory {
public:
    PictureMemory() : PictureMemory(size_t(1) << 30) {}
    /// If there is a longest side, larger pictures are made smaller.
    explicit PictureMemory(size_t bytes, int longestSide = 0);
    /// Creates a small room for lists of songs and similar ones, whose pictures are kept as long as the program runs.
    static std::shared_ptr<PictureMemory> ForIcons() { return std::make_shared<PictureMemory>(size_t(128) << 20, 512); }

    bool IsForIcons() const { return longestSide > 0; }

    /// Returns null and logs an error if there isn't enough room left. The room is free again when the texture is
    /// destroyed.
    std::shared_ptr<Texture> Load(std::span<const std::byte> file, const std::string& name);

private:
    bool Take(size_t wanted);

    size_t bytes;
    int longestSide;
    std::shared_ptr<std::atomic<size_t>> used = std::make_shared<std::atomic<size_t>>(0);
};

} // namespace engine

/// Bounds for pictures from outside. They pack well: a file of a few kilobytes can ask for gigabytes.
#pragma once

#include "engine/graphics/Bitmap.h"

#include <atomic>
#include <memory>

namespace engine {

class Texture;

/// For what is never shown larger than that: half as large, as often as it takes. Fails for pictures so large that
/// nobody would have made them for this.
Result<Bitmap> DecodeSmall(std::span<const std::byte> bytes, int longestSide);
Bitmap Shrunk(Bitmap image, int longestSide);

/// The memory that the pictures of a package may take together. On any thread.
class PictureRoom {
public:
    PictureRoom() : PictureRoom(size_t(1) << 30) {}
    /// With a longest side, larger pictures are made smaller.
    explicit PictureRoom(size_t bytes, int longestSide = 0);
    /// For lists of songs and the like, whose pictures stay for as long as the program runs.
    static std::shared_ptr<PictureRoom> ForIcons() { return std::make_shared<PictureRoom>(size_t(128) << 20, 512); }

    bool IsForIcons() const { return longestSide > 0; }

    /// None, which is logged, when there is no room left. The picture gives its part back when it goes.
    std::shared_ptr<Texture> Load(std::span<const std::byte> file, const std::string& name);

private:
    bool Take(size_t wanted);

    size_t bytes;
    int longestSide;
    std::shared_ptr<std::atomic<size_t>> used = std::make_shared<std::atomic<size_t>>(0);
};

} // namespace engine

/*
 * Loads pictures within a shared budget of bytes. Load reads the claimed size, reserves room for
 * it through Take and only then decodes, so a refused picture costs no memory for pixels. With a
 * longest side it decodes through DecodeSmall, which halves the picture until it fits. The
 * returned pointer carries the reservation.
 */
#include "engine/graphics/PictureMemory.h"

#include "engine/base/Log.h"
#include "engine/graphics/PictureFile.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <fmt/core.h>

namespace engine {

namespace {

/// Returns the picture at half its size: each pixel is the mean of four. Transparent pixels don't affect the colour.
Bitmap Halved(Bitmap& fine)
{
    Premultiply(fine.Pixels());
    Bitmap half(std::max(1, fine.Width() / 2), std::max(1, fine.Height() / 2));
    // For a side of 1 the step is 0, so the same pixel is read twice instead of one past the edge.
    const int right = fine.Width() > 1, above = fine.Height() > 1;
    for (int y = 0; y < half.Height(); ++y)
        for (int x = 0; x < half.Width(); ++x) {
            const Pixel &a = fine.At(2 * x, 2 * y), &b = fine.At(2 * x + right, 2 * y);
            const Pixel &c = fine.At(2 * x, 2 * y + above), &d = fine.At(2 * x + right, 2 * y + above);
            auto mean = [&](uint8_t Pixel::* part) { return uint8_t((a.*part + b.*part + c.*part + d.*part + 2) / 4); };
            half.At(x, y) = {mean(&Pixel::r), mean(&Pixel::g), mean(&Pixel::b), mean(&Pixel::a)};
        }
    Unpremultiply(half.Pixels());
    return half;
}

} // namespace

Bitmap Shrunk(Bitmap image, int longestSide)
{
    // The longest side must be at least 1, because no side falls below 1. With 512, 4000 x 3000
    // becomes 2000 x 1500, 1000 x 750 and then 500 x 375.
    while (std::max(image.Width(), image.Height()) > longestSide)
        image = Halved(image);
    return image;
}

Result<Bitmap> DecodeSmall(std::span<const std::byte> bytes, int longestSide)
{
    constexpr int Largest = 4096;
    const PictureSize size = ReadPictureSize(bytes);
    if (std::max(size.width, size.height) > Largest)
        return Error{
            fmt::format("a picture of {} x {} pixels is too large to be shown small", size.width, size.height)};
    Result<Bitmap> image = Bitmap::Decode(bytes);
    if (image)
        *image = Shrunk(std::move(*image), longestSide);
    return image;
}

PictureMemory::PictureMemory(size_t bytes, int longestSide) : bytes(bytes), longestSide(longestSide) {}

bool PictureMemory::Take(size_t wanted)
{
    // The counter never exceeds the budget, so the subtraction can't wrap. A failed exchange
    // reloads `before`, and the check runs again.
    size_t before = *used;
    do
        if (wanted > bytes - before)
            return false;
    while (!used->compare_exchange_weak(before, before + wanted));
    return true;
}

std::shared_ptr<Texture> PictureMemory::Load(std::span<const std::byte> file, const std::string& name)
{
    // Shares the counter, so a texture may outlive the PictureMemory that loaded it.
    struct Held {
        std::shared_ptr<std::atomic<size_t>> used;
        size_t taken;
        std::shared_ptr<Texture> texture;
        ~Held() { *used -= taken; }
    };
    const PictureSize size = ReadPictureSize(file);
    // An upper bound: with 512, a picture of 4000 x 3000 reserves 512 x 512 pixels.
    auto kept = [this](int side) { return size_t(longestSide ? std::min(side, longestSide) : side); };
    const size_t wanted = kept(size.width) * kept(size.height) * sizeof(Pixel);
    if (!Take(wanted)) {
        LogError("picture {}: no room for {} x {} pixels, the pictures of its package may take {} MB together", name,
                 size.width, size.height, bytes >> 20);
        return nullptr;
    }
    const auto held = std::make_shared<Held>(used, wanted);
    if (!longestSide)
        held->texture = Texture::FromBytes(file, name);
    else if (Result<Bitmap> image = DecodeSmall(file, longestSide))
        held->texture = std::make_shared<Texture>(std::move(*image), name);
    else
        LogError("picture {}: {}", name, image.Message());
    // Points to the texture but owns the whole Held. The pointer is null if decoding failed.
    return {held, held->texture.get()};
}

} // namespace engine

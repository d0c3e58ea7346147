/*
 * Finds the width and height in the header of a picture file without decoding any pixels.
 * ReadPictureSize recognises the format by its first bytes and hands over to the reader for it. An
 * unknown format, or a JPEG or WebP file without a usable header, gives 0 x 0.
 */
#include "engine/graphics/PictureSize.h"

#include <string_view>

namespace engine {

namespace {

/// Reading past the end gives zeros.
struct Bytes {
    std::span<const std::byte> all;

    int At(size_t place) const { return place < all.size() ? int(all[place]) : 0; }
    int Big16(size_t place) const { return At(place) << 8 | At(place + 1); }
    int Little16(size_t place) const { return At(place + 1) << 8 | At(place); }
    int Little24(size_t place) const { return At(place + 2) << 16 | Little16(place); }
    bool Has(size_t place, std::string_view text) const
    {
        return all.size() >= place + text.size() &&
               std::string_view(reinterpret_cast<const char*>(all.data()) + place, text.size()) == text;
    }
};

PictureSize PngSize(const Bytes& file)
{
    constexpr int TooLarge = 1 << 24; // the upper bytes are zero in every picture that we take
    // Each side has four bytes, and the upper two must be 0. A width of 70000 is 0x11170, whose
    // upper half is 1, so it counts as too large.
    if (file.Big16(16) || file.Big16(20))
        return {TooLarge, TooLarge};
    return {file.Big16(18), file.Big16(22)};
}

/// The size stands in the first frame header, after any number of other segments.
PictureSize JpegSize(const Bytes& file)
{
    for (size_t place = 2; place + 9 < file.all.size();) {
        const int marker = file.At(place + 1);
        if (file.At(place) != 0xff)
            return {};
        if (marker == 0xff) {
            ++place; // padding
            continue;
        }
        const bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (isFrame)
            return {file.Big16(place + 7), file.Big16(place + 5)};
        // The length includes its own two bytes but not the marker's. Even a length of 0 moves on
        // by 2, so the loop ends.
        place += 2 + size_t(file.Big16(place + 2));
    }
    return {};
}

PictureSize WebpSize(const Bytes& file)
{
    if (file.Has(12, "VP8X"))
        return {file.Little24(24) + 1, file.Little24(27) + 1};
    // Both sides are stored less one in 14 bits each, and the height starts at bit 6 of byte 22.
    if (file.Has(12, "VP8L"))
        return {(file.Little16(21) & 0x3fff) + 1, ((file.Little24(22) >> 6) & 0x3fff) + 1};
    // The upper two bits of each side are a scale, not part of the size.
    if (file.Has(12, "VP8 "))
        return {file.Little16(26) & 0x3fff, file.Little16(28) & 0x3fff};
    return {};
}

} // namespace

PictureSize ReadPictureSize(std::span<const std::byte> bytes)
{
    const Bytes file{bytes};
    if (file.Has(0, "\x89PNG\r\n\x1a\n"))
        return PngSize(file);
    if (file.Has(0, "\xff\xd8"))
        return JpegSize(file);
    if (file.Has(0, "RIFF") && file.Has(8, "WEBP"))
        return WebpSize(file);
    if (file.Has(0, "GIF8"))
        return {file.Little16(6), file.Little16(8)};
    return {};
}

} // namespace engine

#include "engine/graphics/PictureFile.h"

#include <algorithm>
#include <set>
#include <string_view>

namespace engine {

namespace {

constexpr std::string_view PngStart = "\x89PNG\r\n\x1a\n";
constexpr std::string_view PngEnd{"\0\0\0\0IEND\xae\x42\x60\x82", 12};

/// The bytes of a file. Positions past the end are read as 0.
struct Bytes {
    std::span<const std::byte> all;

    int At(size_t place) const { return place < all.size() ? int(all[place]) : 0; }
    int Big16(size_t place) const { return At(place) << 8 | At(place + 1); }
    size_t Big32(size_t place) const { return size_t(Big16(place)) << 16 | size_t(Big16(place + 2)); }
    int Little16(size_t place) const { return At(place + 1) << 8 | At(place); }
    int Little24(size_t place) const { return At(place + 2) << 16 | Little16(place); }
    std::string_view Part(size_t place, size_t length) const
    {
        const std::string_view text(reinterpret_cast<const char*>(all.data()), all.size());
        return text.substr(std::min(place, text.size()), length);
    }
    bool Has(size_t place, std::string_view text) const { return Part(place, text.size()) == text; }
};

PictureSize PngSize(const Bytes& file)
{
    constexpr int TooLarge = 1 << 24; // the upper bytes are 0 in every picture that is small enough
    if (file.Big16(16) || file.Big16(20))
        return {TooLarge, TooLarge};
    return {file.Big16(18), file.Big16(22)};
}

/// Reads the size from the first frame header, which stands behind any number of other segments.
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
        place += 2 + size_t(file.Big16(place + 2));
    }
    return {};
}

PictureSize WebpSize(const Bytes& file)
{
    if (file.Has(12, "VP8X"))
        return {file.Little24(24) + 1, file.Little24(27) + 1};
    if (file.Has(12, "VP8L"))
        return {(file.Little16(21) & 0x3fff) + 1, ((file.Little24(22) >> 6) & 0x3fff) + 1};
    if (file.Has(12, "VP8 "))
        return {file.Little16(26) & 0x3fff, file.Little16(28) & 0x3fff};
    return {};
}

/// Returns the position behind a row of blocks. Each block begins with its length, and an empty block ends the row.
size_t BehindBlocks(const Bytes& file, size_t place)
{
    while (file.At(place))
        place += 1 + size_t(file.At(place));
    return place + 1;
}

size_t GifColors(int flags) { return flags & 0x80 ? size_t(6) << (flags & 7) : 0; }

/// Returns where the first picture of a GIF begins. It has a size of its own, which may differ from the file's.
size_t FirstOfGif(const Bytes& file)
{
    size_t place = 13 + GifColors(file.At(10));
    while (file.At(place) == '!')
        place = BehindBlocks(file, place + 2);
    return place;
}

PictureSize GifSize(const Bytes& file)
{
    const size_t first = FirstOfGif(file);
    return {std::max(file.Little16(6), file.Little16(first + 5)), std::max(file.Little16(8), file.Little16(first + 7))};
}

/// Copies only the chunks that make the picture, and always adds an end. Without an end, the library would read on for
/// ever, and it prints a line for each chunk that it doesn't like.
Result<std::string> PngPicture(const Bytes& file)
{
    std::string picture(PngStart);
    std::set<std::string_view> single;
    bool hasPixels = false;
    for (size_t place = PngStart.size(), length; place + 12 <= file.all.size(); place += length) {
        length = file.Big32(place) + 12;
        const std::string_view chunk = file.Part(place, length), name = file.Part(place + 4, 4);
        if (chunk.size() < length || name == "IEND")
            break;
        const bool isOnce = name == "IHDR" || name == "PLTE" || name == "tRNS";
        if (name == "IDAT" || (isOnce && single.insert(name).second))
            picture += chunk;
        hasPixels |= name == "IDAT";
    }
    if (!hasPixels)
        return Error{"a PNG without a picture"};
    return picture.append(PngEnd);
}

/// Leaves out all pictures behind the first one, because the library would decode them too.
std::string GifPicture(const Bytes& file)
{
    const size_t first = FirstOfGif(file), data = first + 10 + GifColors(file.At(first + 9)) + 1;
    return std::string(file.Part(0, BehindBlocks(file, data))) + ';';
}

/// Returns true if a JPEG would take too long to decode: each scan covers the whole picture, but needs only a few bytes
/// in the file.
bool HasTooManyScans(const Bytes& file)
{
    constexpr int Most = 100;
    int scans = 0;
    for (size_t place = 0; (place = file.Part(0, file.all.size()).find("\xff\xda", place)) != std::string_view::npos;
         place += 2)
        ++scans;
    return scans > Most;
}

} // namespace

PictureSize ReadPictureSize(std::span<const std::byte> bytes)
{
    const Bytes file{bytes};
    if (file.Has(0, PngStart))
        return PngSize(file);
    if (file.Has(0, "\xff\xd8"))
        return JpegSize(file);
    if (file.Has(0, "RIFF") && file.Has(8, "WEBP"))
        return WebpSize(file);
    if (file.Has(0, "GIF8"))
        return GifSize(file);
    return {};
}

Result<std::string> FirstPicture(std::span<const std::byte> bytes)
{
    const Bytes file{bytes};
    if (file.Has(0, PngStart))
        return PngPicture(file);
    if (file.Has(0, "GIF8"))
        return GifPicture(file);
    if (file.Has(0, "\xff\xd8") && HasTooManyScans(file))
        return Error{"a JPEG with too many scans"};
    return std::string(file.Part(0, bytes.size()));
}

} // namespace engine

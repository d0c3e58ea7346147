/*
 * Converts pictures between files, encoded bytes and pixels in memory, with SDL_image as the
 * codec. A Bitmap begins with the bottom row and an SDL surface with the top row, so rows are
 * turned over in both directions. Reading passes through Decode, and both encoders share one
 * function that differs only in the save call.
 */
#include "engine/graphics/Bitmap.h"

#include "engine/base/Files.h"
#include "engine/graphics/PictureFile.h"

#include <SDL2/SDL_image.h>
#include <cstring>

namespace engine {

namespace {

constexpr int LongestSide = 8192;

struct SurfaceDeleter {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// Adding 0.5 rounds to the nearest value: 0.5 gives 127.5 + 0.5 = 128.
uint8_t ToByte(float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); }

/// Copies the image to an SDL surface, which begins with the top row.
Surface ToSurface(const Bitmap& image)
{
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, image.Width(), image.Height(), 32, SDL_PIXELFORMAT_RGBA32));
    // Copies row by row, because a surface may have padding behind each row (its pitch). Without a
    // surface the loop is skipped and null is returned.
    for (int y = 0; surface && y < image.Height(); ++y)
        std::memcpy(static_cast<char*>(surface->pixels) + ptrdiff_t(image.Height() - 1 - y) * surface->pitch,
                    &image.At(0, y), size_t(image.Width()) * sizeof(Pixel));
    return surface;
}

/// Encodes through a stream in memory that is large enough for any picture of this size.
template<class Save> std::vector<std::byte> Encode(const Bitmap& image, Save save)
{
    Surface surface = image.Empty() ? nullptr : ToSurface(image);
    if (!surface)
        return {};
    std::vector<std::byte> bytes(size_t(image.Width()) * size_t(image.Height()) * 5 + 65536);
    SDL_RWops* stream = SDL_RWFromMem(bytes.data(), int(bytes.size()));
    // The save functions get 0 as their flag for closing, so the stream is still open and its
    // position tells the encoded length. A failure gives an empty vector.
    bool good = save(surface.get(), stream) == 0;
    bytes.resize(good ? size_t(SDL_RWtell(stream)) : 0);
    SDL_RWclose(stream);
    return bytes;
}

} // namespace

Pixel::Pixel(const Color& color) : r(ToByte(color.r)), g(ToByte(color.g)), b(ToByte(color.b)), a(ToByte(color.a)) {}

Bitmap::Bitmap(int width, int height, Pixel fill)
    : width(width), height(height), pixels(size_t(width) * size_t(height), fill)
{}

Result<Bitmap> Bitmap::Decode(std::span<const std::byte> bytes)
{
    // Checks the size before decoding, so that a small file can't demand huge amounts of memory.
    // At the limit of 8192 x 8192, the pixels take 256 MiB. SDL takes lengths as int, hence the
    // limit on the bytes.
    const PictureSize size = ReadPictureSize(bytes);
    if (size.width < 1 || size.height < 1 || bytes.size() > size_t(INT32_MAX))
        return Error{"no PNG, JPEG, WebP or GIF picture"};
    if (size.width > LongestSide || size.height > LongestSide)
        return Error{"a picture of " + std::to_string(size.width) + " x " + std::to_string(size.height) +
                     " pixels is too large"};
    const Result<std::string> picture = FirstPicture(bytes);
    if (!picture)
        return Error{picture.Message()};
    // The stream reads directly from `picture`, which must therefore live until loading has ended.
    // The 1 makes SDL_image close the stream, also after a failure.
    Surface surface(IMG_Load_RW(SDL_RWFromConstMem(picture->data(), int(picture->size())), 1));
    if (!surface)
        return Error{std::string("a damaged picture: ") + IMG_GetError()};
    // RGBA32 means the bytes r, g, b, a in this order on any machine, so rows can be copied
    // straight into pixels. The new surface is made before reset frees the old one.
    if (surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface)
        return Error{std::string("the picture cannot be converted: ") + SDL_GetError()};
    Bitmap image(surface->w, surface->h);
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&image.At(0, image.height - 1 - y),
                    static_cast<const char*>(surface->pixels) + ptrdiff_t(y) * surface->pitch,
                    size_t(image.width) * sizeof(Pixel));
    return image;
}

Result<Bitmap> Bitmap::Read(const std::string& file)
{
    const Result<std::string> bytes = ReadFile(file);
    if (!bytes)
        return Error{bytes.Message()};
    Result<Bitmap> image = Decode(std::as_bytes(std::span(*bytes)));
    // Only errors from decoding get the file name here; those from ReadFile are passed on above as
    // they are.
    return image ? std::move(image) : Error{file + ": " + image.Message()};
}

std::vector<std::byte> Bitmap::EncodePng() const
{
    return Encode(*this, [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
}

std::vector<std::byte> Bitmap::EncodeJpeg(int quality) const
{
    return Encode(*this, [quality](SDL_Surface* surface, SDL_RWops* stream) {
        return IMG_SaveJPG_RW(surface, stream, 0, quality);
    });
}

Outcome Bitmap::WritePng(const std::string& file) const
{
    std::vector<std::byte> bytes = EncodePng();
    if (bytes.empty())
        return Error{file + ": the picture can't be converted to PNG"};
    return WriteFile(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void Premultiply(std::span<Pixel> pixels)
{
    // Divides by 255 with rounding, but without a division: 200 * 128 gives 25600 * 257 + 32768 =
    // 6611968, and shifted by 16 bits that is 100.
    auto times = [](unsigned a, unsigned b) { return uint8_t((a * b * 257 + 32768) >> 16); };
    for (Pixel& p : pixels)
        p = {times(p.r, p.a), times(p.g, p.a), times(p.b, p.a), p.a};
}

void Unpremultiply(std::span<Pixel> pixels)
{
    // Adding half of the alpha rounds the quotient. The way back isn't exact: 100 at alpha 128
    // gives 25564 / 128 = 199, where 200 may have been before. The limit of 255 catches colours
    // greater than their alpha.
    auto over = [](unsigned c, unsigned a) { return uint8_t(std::min(255u, (c * 255 + a / 2) / a)); };
    for (Pixel& p : pixels)
        if (p.a != 0 && p.a != 255)
            p = {over(p.r, p.a), over(p.g, p.a), over(p.b, p.a), p.a};
}

} // namespace engine

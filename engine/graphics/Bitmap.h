/// Pixels in memory: red, green, blue, alpha, not premultiplied, the bottom row first.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    constexpr Pixel() = default;
    constexpr Pixel(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    explicit Pixel(const Color& color);
    operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    constexpr bool operator==(const Pixel&) const = default;
};

class Bitmap {
public:
    Bitmap() = default;
    Bitmap(int width, int height, Pixel fill = {});

    /// Decodes a PNG, JPEG or WebP file, or the first picture of a GIF. Fails if a side is longer than 8192 pixels.
    static Result<Bitmap> Decode(std::span<const std::byte> bytes);
    static Result<Bitmap> Read(const std::string& file);

    int Width() const { return width; }
    int Height() const { return height; }
    bool Empty() const { return pixels.empty(); }
    /// Returns the pixel at a position, where (0, 0) is the bottom left. The caller must make sure that the position is
    /// inside the image.
    Pixel& At(int x, int y) { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
    const Pixel& At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
    std::vector<Pixel>& Pixels() { return pixels; }
    const std::vector<Pixel>& Pixels() const { return pixels; }

    std::vector<std::byte> EncodePng() const;
    std::vector<std::byte> EncodeJpeg(int quality = 75) const;
    Outcome WritePng(const std::string& file) const;

private:
    int width = 0, height = 0;
    std::vector<Pixel> pixels;
};

/// Multiplies the colours by alpha. In this form, filtering and blending cause no dark or bright edges.
void Premultiply(std::span<Pixel> pixels);
void Unpremultiply(std::span<Pixel> pixels);

} // namespace engine

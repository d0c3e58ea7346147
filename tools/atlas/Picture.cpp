/*
 * Loads one drawing or PNG image as texels, without its transparent edges. For an SVG, LoadPicture
 * reads the attributes first, because size, pivot and border come from there and the density is
 * part of the cache key. Only then does it look in the cache, and if nothing is found it renders
 * the drawing, trims it and stores the result. PNG files skip the cache. Both kinds reach Trim as
 * an ARGB32 surface with premultiplied alpha and leave it with red in the lowest byte and the
 * bottom row first.
 */
#include "tools/atlas/Picture.h"

#include "tools/atlas/Pages.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <librsvg/rsvg.h>
#include <memory>
#include <regex>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

/// Increase it when the code renders a file differently than before, so that cached pictures aren't used.
constexpr int CacheVersion = 2;

/// Texels for each unit of a drawing. Pictures are sharp in a window 1440 pixels wide, which shows 5.625 world units or
/// 1080 interface pixels. Scenery needs fewer texels, because it is soft and large. Singers don't need more, because a
/// singer never fills the screen alone.
struct Density {
    const char* folder;
    float texels;
};
// The first folder that the name starts with counts. The empty one matches every name, so it must
// stay last.
constexpr Density Densities[] = {{"ui/", 1.3334f}, {"stage/", 1.5f}, {"", 2.56f}};

struct Deleter {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
};
template<class T> using Held = std::unique_ptr<T, Deleter>;

std::string ReadAll(const fs::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        throw std::runtime_error("cannot be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

// Returns nothing if the attribute is missing, and throws if the count is wrong. Reading stops at
// the first thing that isn't a number: "0 0 100px 50" gives three numbers, so such a viewBox is
// rejected.
std::vector<float> Numbers(const std::string& tag, const char* attribute, size_t count)
{
    std::smatch match;
    if (!std::regex_search(tag, match, std::regex(std::string("\\s") + attribute + "\\s*=\\s*[\"']([^\"']*)[\"']")))
        return {};
    std::vector<float> numbers;
    const std::string text = match[1];
    for (const char* at = text.c_str(); *at;) {
        char* end = nullptr;
        float number = std::strtof(at, &end);
        if (end == at)
            break;
        numbers.push_back(number);
        at = end + std::strspn(end, " ,");
    }
    if (numbers.size() != count)
        throw std::runtime_error(std::string(attribute) + " needs " + std::to_string(count) + " numbers");
    return numbers;
}

float FolderDensity(const std::string& name)
{
    for (const Density& density : Densities)
        if (name.starts_with(density.folder))
            return density.texels;
    return 1;
}

/// Reads the attributes of the root element. Returns the texels for each unit.
float ReadAttributes(const std::string& text, Picture& picture)
{
    // Without a root tag, `begin` is npos and `tag` becomes empty, so that the viewBox check
    // throws.
    size_t begin = text.find("<svg");
    const std::string tag = text.substr(std::min(begin, text.size()), text.find('>', begin) - begin);
    std::vector<float> box = Numbers(tag, "viewBox", 4);
    // Negated so that it also rejects NaN, which strtof accepts.
    if (box.empty() || !(box[2] > 0 && box[3] > 0))
        throw std::runtime_error("has no viewBox");
    picture.width = box[2];
    picture.height = box[3];
    if (auto pivot = Numbers(tag, "data-pivot", 2); !pivot.empty())
        picture.pivotX = pivot[0], picture.pivotY = pivot[1];
    if (auto border = Numbers(tag, "data-border", 4); !border.empty())
        std::copy_n(border.begin(), 4, picture.border);
    auto scale = Numbers(tag, "data-scale", 1);
    float density = scale.empty() ? FolderDensity(picture.name) : scale[0];
    // Limits the longer side to what fits on a page: 1600 x 800 units at 2.56 would be 4096 texels
    // wide, so the density drops to 2040 / 1600 = 1.275 and gives 2040 x 1020.
    return std::min(density, LargestPicture / std::max(picture.width, picture.height));
}

Held<cairo_surface_t> RenderSvg(const std::string& text, Picture& picture, float density)
{
    GError* error = nullptr;
    Held<RsvgHandle> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
    if (!handle)
        throw std::runtime_error(error->message);
    int columns = std::max(1, int(std::lround(picture.width * density)));
    int rows = std::max(1, int(std::lround(picture.height * density)));
    Held<cairo_surface_t> surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns, rows));
    Held<cairo_t> context(cairo_create(surface.get()));
    // Scales by the rounded size instead of `density`, so that the drawing fills the surface
    // exactly: 100.3 units at 1.5 are 150.45 texels, drawn as 150. The scales of x and y may thus
    // differ a little.
    cairo_scale(context.get(), columns / double(picture.width), rows / double(picture.height));
    RsvgRectangle area{0, 0, picture.width, picture.height};
    if (!rsvg_handle_render_document(handle.get(), context.get(), &area, &error))
        throw std::runtime_error(error->message);
    return surface;
}

Held<cairo_surface_t> ReadPng(const fs::path& file, Picture& picture)
{
    Held<cairo_surface_t> read(cairo_image_surface_create_from_png(file.c_str()));
    if (cairo_surface_status(read.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(cairo_status_to_string(cairo_surface_status(read.get())));
    int columns = cairo_image_surface_get_width(read.get()), rows = cairo_image_surface_get_height(read.get());
    if (std::max(columns, rows) > LargestPicture)
        throw std::runtime_error("is larger than " + std::to_string(LargestPicture) + " pixels");
    picture.width = float(columns);
    picture.height = float(rows);
    // Paints a copy, because a PNG without alpha is read in a format whose top byte is undefined,
    // and Trim takes that byte for alpha.
    Held<cairo_surface_t> surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns, rows));
    Held<cairo_t> context(cairo_create(surface.get()));
    cairo_set_source_surface(context.get(), read.get(), 0, 0);
    cairo_paint(context.get());
    return surface;
}

// Swaps red and blue: 0xff112233 becomes 0xff332211.
uint32_t RedFirst(uint32_t argb) { return (argb & 0xff00ff00u) | (argb >> 16 & 0xffu) | (argb & 0xffu) << 16; }

/// Cuts off transparent edges. Keeps one transparent texel around the visible part, so that its edges stay smooth when
/// the picture is rotated or scaled.
void Trim(cairo_surface_t* surface, Picture& picture)
{
    cairo_surface_flush(surface);
    const int width = cairo_image_surface_get_width(surface), height = cairo_image_surface_get_height(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    // Cairo stores the top row first. Here y counts from the bottom, so row(0) is the last one in
    // memory.
    auto row = [&](int y) { return reinterpret_cast<const uint32_t*>(data + ptrdiff_t(height - 1 - y) * stride); };

    int left = width, right = -1, bottom = height, top = -1;
    picture.opaque = true;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            uint32_t alpha = row(y)[x] >> 24;
            picture.opaque &= alpha == 255;
            if (alpha == 0)
                continue;
            left = std::min(left, x), right = std::max(right, x);
            bottom = std::min(bottom, y), top = std::max(top, y);
        }
    // Nothing is visible. Without this, the size would be negative.
    if (right < 0)
        left = right = bottom = top = 0;
    // If texels 10 to 89 of 100 are visible, the part becomes 9 to 90, so 82 columns. A picture
    // that reaches the edge of the surface gets no margin there.
    left = std::max(0, left - 1), bottom = std::max(0, bottom - 1);
    right = std::min(width - 1, right + 1), top = std::min(height - 1, top + 1);

    picture.unitsX = picture.width / float(width);
    picture.unitsY = picture.height / float(height);
    picture.left = left, picture.bottom = bottom;
    picture.columns = right - left + 1, picture.rows = top - bottom + 1;
    for (int y = bottom; y <= top; ++y)
        std::transform(row(y) + left, row(y) + right + 1, std::back_inserter(picture.texels), RedFirst);
}

// Written to disk as raw memory, so a change here needs a new CacheVersion. Holds only what Trim
// finds out besides the texels; size, pivot and border come from ReadAttributes each time.
struct CachedPart {
    float unitsX, unitsY;
    int left, bottom, columns, rows, opaque;
};

bool ReadCached(const fs::path& file, Picture& picture)
{
    std::ifstream stream(file, std::ios::binary);
    CachedPart part;
    // A missing or shorter file ends here, before the picture is changed.
    if (!stream.read(reinterpret_cast<char*>(&part), sizeof part))
        return false;
    picture.texels.resize(size_t(part.columns) * size_t(part.rows));
    if (!Decompress(std::string(std::istreambuf_iterator<char>(stream), {}), picture.texels))
        return false;
    picture.unitsX = part.unitsX, picture.unitsY = part.unitsY;
    picture.left = part.left, picture.bottom = part.bottom;
    picture.columns = part.columns, picture.rows = part.rows;
    picture.opaque = part.opaque;
    return true;
}

void WriteCached(const fs::path& file, const Picture& picture)
{
    CachedPart part{picture.unitsX,  picture.unitsY, picture.left,  picture.bottom,
                    picture.columns, picture.rows,   picture.opaque};
    std::string bytes(reinterpret_cast<const char*>(&part), sizeof part);
    WriteFile(file, bytes + Compressed(picture.texels));
}

} // namespace

Picture LoadPicture(const fs::path& art, const fs::path& file, const fs::path& cache)
{
    Picture picture;
    // With "art" as `art`, "art/ui/play.svg" becomes "ui/play". The slashes are the same on each
    // platform, as Densities needs them.
    picture.name = file.lexically_relative(art).replace_extension().generic_string();
    const std::string bytes = ReadAll(file);
    const bool isSvg = file.extension() == ".svg";
    const float density = isSvg ? ReadAttributes(bytes, picture) : 1;

    // An FNV-1a hash, whose multiplication may wrap around. It covers content, density and version
    // but not the name, so equal drawings of equal density share a file, and a changed density
    // leads to a new one.
    uint64_t hash = 14695981039346656037u;
    for (char byte : bytes + std::to_string(density) + "/" + std::to_string(CacheVersion))
        hash = (hash ^ uint8_t(byte)) * 1099511628211u;
    const fs::path cached = cache / std::to_string(hash);
    if (isSvg && ReadCached(cached, picture))
        return picture;
    // The temporary surface lives until the end of this statement, so Trim can use the bare
    // pointer.
    Trim((isSvg ? RenderSvg(bytes, picture, density) : ReadPng(file, picture)).get(), picture);
    if (isSvg)
        WriteCached(cached, picture);
    return picture;
}

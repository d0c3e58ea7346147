/*
 * Finds pictures by name and reads their texels from packed pages. The constructor reads the index
 * into a map of sprites, and Find only looks there. ReadPage unpacks one page file at one level,
 * and ReadPicture cuts a single picture out of such a page.
 */
#include "engine/graphics/Atlas.h"

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/PageStore.h"

#include <bit>
#include <fstream>
#include <lz4.h>
#include <sstream>

namespace engine {

namespace {

/// Reads one line of the index that tools/atlas has written.
bool ReadSprite(std::istream& line, Sprite& sprite)
{
    Rect &source = sprite.source, &kept = sprite.kept;
    Border& border = sprite.border;
    line >> sprite.name >> sprite.page >> source.x >> source.y >> source.width >> source.height;
    line >> kept.x >> kept.y >> kept.width >> kept.height >> sprite.size.x >> sprite.size.y;
    line >> sprite.pivot.x >> sprite.pivot.y >> border.left >> border.bottom >> border.right >> border.top;
    // A missing or unreadable field makes the stream fail, and all later reads with it, so one
    // check at the end is enough.
    line >> sprite.opaque;
    return bool(line);
}

} // namespace

Atlas& Atlas::Shared()
{
    static Atlas atlas(BuiltAlong("art"));
    return atlas;
}

Atlas::Atlas(std::string newFolder) : folder(std::move(newFolder))
{
    std::ifstream index(folder + "/index.txt");
    std::string line, word;
    int side = 0;
    // ReadPage derives its sizes from AtlasPageSize, so an index for another size can't be used.
    // Page numbers from FirstGlyphPage on aren't for pictures. After a failure the atlas stays
    // empty, and Find returns null for every name.
    if (!(index >> word >> pageCount >> side) || side != AtlasPageSize || pageCount > FirstGlyphPage) {
        LogError("{}: the index of pictures is missing or damaged", folder);
        pageCount = 0;
        return;
    }
    // Skips the rest of the first line. Otherwise the loop would begin with an empty line and
    // report it as damaged.
    std::getline(index, line);
    while (std::getline(index, line)) {
        auto sprite = std::make_shared<Sprite>();
        std::istringstream fields(line);
        if (ReadSprite(fields, *sprite) && sprite->page < pageCount)
            sprites[sprite->name] = sprite;
        else
            LogError("{}: damaged line in the index of pictures: {}", folder, line);
    }
}

SpriteRef Atlas::Find(std::string_view name) const
{
    auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : found->second;
}

std::vector<uint32_t> Atlas::ReadPage(int page, int level) const
{
    const std::string file = folder + "/page-" + std::to_string(page) + "-" + std::to_string(level);
    const Result<std::string> packed = ReadFile(file);
    const int side = AtlasPageSize >> level, size = side * side * 4;
    std::vector<uint32_t> texels(size_t(side) * size_t(side));
    // The unpacked size must match exactly. LZ4 returns a negative number for damaged data, and a
    // smaller one for a page that is too short.
    if (!packed || LZ4_decompress_safe(packed->data(), reinterpret_cast<char*>(texels.data()), int(packed->size()),
                                       size) != size) {
        LogError("{}: damaged page of pictures", file);
        return {};
    }
    return texels;
}

Bitmap Atlas::ReadPicture(const Sprite& sprite, int level) const
{
    const std::vector<uint32_t> texels = ReadPage(sprite.page, level);
    if (texels.empty())
        return {};
    // Positions and sizes are halved once for each level and rounded down: at level 2, x = 64
    // becomes 16, and a width of 3 becomes 0.
    const int side = AtlasPageSize >> level, left = int(sprite.source.x) >> level,
              bottom = int(sprite.source.y) >> level;
    Bitmap picture(int(sprite.source.width) >> level, int(sprite.source.height) >> level);
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x)
            picture.At(x, y) = std::bit_cast<Pixel>(texels[size_t((bottom + y) * side + left + x)]);
    // Pages hold premultiplied colours, but the returned picture has plain ones.
    Unpremultiply(picture.Pixels());
    return picture;
}

} // namespace engine

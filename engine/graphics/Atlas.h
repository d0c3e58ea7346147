/// The pictures of our own art, which the build packs into pages. A picture's name is its path below content/art
/// without extension.
#pragma once

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Sprite.h"

#include <cstdint>
#include <map>
#include <set>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Atlas {
public:
    /// Returns the game's own atlas, and reads its index on the first call.
    static Atlas& Shared();
    explicit Atlas(std::string folder);

    /// Returns null if there is no such picture.
    SpriteRef Find(std::string_view name) const;
    const std::map<std::string, SpriteRef, std::less<>>& Sprites() const { return sprites; }

    /// Announces that the picture will be drawn soon, so that its page can be loaded in advance. Main thread only.
    void Expect(const Sprite& sprite) { expected.insert(sprite.page); }
    std::set<int> TakeExpected() { return std::exchange(expected, {}); }

    /// Returns premultiplied texels, the bottom row first. Each level has half the side of the one before. If the file
    /// is damaged, logs an error and returns nothing.
    std::vector<uint32_t> ReadPage(int page, int level) const;
    /// Returns one picture at that level, without its transparent edges. Empty if its page is damaged.
    Bitmap ReadPicture(const Sprite& sprite, int level) const;

private:
    std::string folder;
    std::map<std::string, SpriteRef, std::less<>> sprites;
    std::set<int> expected; ///< pages to load in advance
    int pageCount = 0;
};

} // namespace engine

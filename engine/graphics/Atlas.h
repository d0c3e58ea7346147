/// The pictures of our own art, packed on pages when building. A picture's name is its path below content/art without
/// extension.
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
    /// The game's own, read at first use.
    static Atlas& Shared();
    explicit Atlas(std::string folder);

    /// Null when there is no such picture.
    SpriteRef Find(std::string_view name) const;
    const std::map<std::string, SpriteRef, std::less<>>& Sprites() const { return sprites; }

    /// It will be drawn soon: its page is made ready meanwhile. Main thread only.
    void Expect(const Sprite& sprite) { expected.insert(sprite.page); }
    std::set<int> TakeExpected() { return std::exchange(expected, {}); }

    /// Premultiplied texels, the bottom row first. Each level has half the side of the one before. Empty and a logged
    /// error when the file is damaged.
    std::vector<uint32_t> ReadPage(int page, int level) const;
    /// One picture without its transparent edges, as it stands on that level. Empty when its page is damaged.
    Bitmap ReadPicture(const Sprite& sprite, int level) const;

private:
    std::string folder;
    std::map<std::string, SpriteRef, std::less<>> sprites;
    std::set<int> expected; ///< pages
    int pageCount = 0;
};

} // namespace engine

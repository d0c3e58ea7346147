/// A picture that players can take as theirs, and a row of them.
#pragma once

#include "engine/graphics/Sprite.h"

#include <string>
#include <vector>

namespace rvx {

enum class AvatarItemType {
    Normal,
    Custom,
    SelectCustom, ///< leads to the choice of an own picture
};

struct AvatarEntry {
    std::string id; ///< the sprite's name: what is stored
    engine::SpriteRef sprite;
    bool isSelected = false; ///< when the entry was made
    AvatarItemType type = AvatarItemType::Normal;
};

struct AvatarGroup {
    std::vector<AvatarEntry> entries;
};

} // namespace rvx

/// A picture that players can choose as their avatar, and a row of such pictures.
#pragma once

#include "engine/graphics/Sprite.h"

#include <string>
#include <vector>

namespace rvx {

enum class AvatarItemType {
    Normal,
    Custom,
    SelectCustom, ///< opens the choice of a picture of one's own; not used yet
};

struct AvatarEntry {
    std::string id; ///< the sprite's name, which is stored as the player's choice
    engine::SpriteRef sprite;
    bool isSelected = false; ///< at the time when the entry was made
    AvatarItemType type = AvatarItemType::Normal;
};

struct AvatarGroup {
    std::vector<AvatarEntry> entries;
};

} // namespace rvx

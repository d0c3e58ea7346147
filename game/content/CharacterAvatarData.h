/// A character's icon that players can choose as their avatar, and the song that it comes from.
#pragma once

#include "engine/graphics/Sprite.h"

#include <string>

namespace engine {
class Describer;
}

namespace rvx {

struct CharacterAvatarData {
    void Describe(engine::Describer&);

    engine::SpriteRef sprite;
    std::string id; ///< the sprite's name
    std::string songName;
    std::string singer;
    std::string songId;
    std::string weekId;
    std::string modId;
};

} // namespace rvx

/// The song catalogue's entry about a mod.
#pragma once

#include "engine/graphics/Sprite.h"

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct ModInfo {
    void Describe(engine::Describer&);

    std::string modId;
    std::string modName;
    engine::SpriteRef icon;
    std::vector<std::string> tags;
    std::vector<std::string> listWeekId;
};

} // namespace rvx

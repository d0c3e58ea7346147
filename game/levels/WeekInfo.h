/// One week of the story list, as its screens show it.
#pragma once

#include "engine/graphics/Sprite.h"

#include <string>

namespace engine {
class Describer;
}

namespace rvx {

class Song;

struct WeekInfo {
    WeekInfo() = default;
    explicit WeekInfo(const Song& first);
    void Describe(engine::Describer&);

    int week = 0; ///< number in the current song list; stored data uses the id
    std::string weekId;
    std::string weekName;
    std::string modId;
    std::string modName;
    engine::SpriteRef iconMyPlayer, iconOP;
    bool canExpand = true;
    bool isExpand = false;
    bool isMainWeek = false;
};

} // namespace rvx

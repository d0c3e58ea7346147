/// Moves a part of the stage, or changes how it is drawn, while the window has room for singers beside the lanes.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

class InWideWindow : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 shift;             ///< added to its usual position
    engine::SpriteRef sprite;       ///< replaces the sprite of its renderer; if null, that one stays
    std::vector<OtherPlace> places; ///< other positions for parts of a canvas, such as a portrait

    void Use(bool isWide);
    bool BringsStageNear() const { return places.empty(); } ///< the camera may come closer

private:
    bool isUsed = false;
};

} // namespace rvx

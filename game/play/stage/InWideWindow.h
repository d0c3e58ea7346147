/// A part of the stage that stands elsewhere, or is drawn otherwise, while singers have room beside the lanes.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

class InWideWindow : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 shift;       ///< from its usual place
    engine::SpriteRef sprite; ///< in place of its renderer's; none: it keeps that
    int toFront = 0;          ///< added to the sorting orders of its singers, who would stand behind somebody there
    std::vector<OtherPlace> places; ///< of parts of a canvas, as a portrait
    bool isOfWords = false;         ///< goes below the targets, so only where notes fall

    void Use(bool isWide);
    bool BringsStageNear() const { return !isOfWords && places.empty(); } ///< where there is room for it

private:
    bool isUsed = false;
};

} // namespace rvx

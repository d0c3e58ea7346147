/// A part of the stage that stands elsewhere, or is drawn otherwise, while singers have room beside the lanes.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"

namespace rvx {

class InWideWindow : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 shift;       ///< from its usual place
    engine::SpriteRef sprite; ///< in place of its renderer's; none: it keeps that
    bool isOfWords = false;   ///< goes below the targets, so only where notes fall. No stage comes near for its sake

    void Use(bool isWide);

private:
    bool isUsed = false;
};

} // namespace rvx

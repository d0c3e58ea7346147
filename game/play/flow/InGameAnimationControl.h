/// Says of an animation of a stage whether the player may skip it.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class InGameAnimationControl : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool canIgnore = true;
    bool isPlayed = false; ///< or skipped; never again in this play
};

} // namespace rvx

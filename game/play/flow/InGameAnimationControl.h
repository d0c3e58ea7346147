/// Defines whether the player can skip an animation of a stage.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class InGameAnimationControl : public engine::Component {
public:
    void Describe(engine::Describer&);

    bool canIgnore = true;
    bool isPlayed = false; ///< or skipped; it isn't played again in this play
};

} // namespace rvx

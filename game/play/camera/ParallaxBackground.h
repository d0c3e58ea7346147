/// A layer of a stage that follows the camera's way more or less than the cast: so the stage has depth.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class ParallaxBackground : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Added for each unit that the stage is moved: -1 stays where it is on the screen, as the sky does, 0 moves with
    /// the stage.
    float parallaxEffectMultiplier = 0;

    float GetValue() const { return parallaxEffectMultiplier; }
    void SetValue(float value) { parallaxEffectMultiplier = value; }

    void OnLateFrame() override;

private:
    void GoThere();

    engine::Ref<engine::Object> followTarget; ///< what the play moves
    engine::Vec3 lastTargetPosition;
    engine::Vec2 way;      ///< from the layer's own place, in units of the world
    engine::Vec2 ownShift; ///< the same as it is part of the layer's local position
};

} // namespace rvx

/// A layer of a stage that moves more or less than the singers when another part of the stage is shown. This gives the
/// picture depth.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class ParallaxBackground : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Additional movement of the layer for each unit that the stage is moved. With -1 the layer keeps its place on the
    /// screen, as the sky does. With 0 it moves with the stage.
    float parallaxEffectMultiplier = 0;

    float GetValue() const { return parallaxEffectMultiplier; }
    void SetValue(float value) { parallaxEffectMultiplier = value; }

    void OnLateFrame() override;

private:
    void GoThere();

    engine::Ref<engine::Object> followTarget; ///< the object that the play moves to show another part of the stage
    engine::Vec3 lastTargetPosition;
    engine::Vec2 way;      ///< distance from the layer's own place, in world units
    engine::Vec2 ownShift; ///< the same in units of the parent, as included in the layer's local position
};

} // namespace rvx

/// Does the same as ShowAnimation for objects in the world. Distances are relative to the parent, and the animation
/// stops while the game is paused.
#pragma once

#include "game/ui/animation/ShowAnimation.h"

namespace rvx {

class ShowAnimationTranform : public ShowAnimation {
public:
    void Describe(engine::Describer&);

    void PlayShowAnimation() override;
    void ResetToHidden() override;

    void OnCreated() override;

private:
    bool IsZoom() const { return showAnimType == ShowAnimType::ZOOM_IN || showAnimType == ShowAnimType::ZOOM_OUT; }
};

} // namespace rvx

/// Lets something that stands in the world arrive whenever it is shown, as ShowAnimation does for the interface. It is
/// moved in units of its parent, and follows the game's time.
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

/// After the first song over headphones without a wire: offers to make up for their delay. Answered by buttons, so a
/// tap on the box passes nothing over.
#pragma once

#include "game/play/talk/Dialog.h"

namespace rvx {

class RecommendAdjustLatencyDialog : public Dialog {
public:
    void Describe(engine::Describer&);

    ObjectRef buttonYes, buttonNo, buttonContinue;

    void OnClickYes();
    void OnPointerClick(const engine::PointerEvent&) override {}
    void OnFrame() override {} ///< the space bar is for the calibration that lies over it
};

} // namespace rvx

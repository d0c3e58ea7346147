/// Offers to calibrate the audio delay after the first song with wireless headphones. The player answers with buttons,
/// so a click on the dialog itself doesn't skip a line.
#pragma once

#include "game/play/talk/Dialog.h"

namespace rvx {

class RecommendAdjustLatencyDialog : public Dialog {
public:
    void Describe(engine::Describer&);

    ObjectRef buttonYes, buttonNo, buttonContinue;

    void OnClickYes();
    void OnPointerClick(const engine::PointerEvent&) override {}
    void OnFrame() override {} ///< ignores the space bar, which belongs to the calibration screen above the dialog
};

} // namespace rvx

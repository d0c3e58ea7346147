/// A time bar that doesn't follow the song but moves it: the play jumps to where the finger leaves the slider. Stands
/// on the slider's own object.
#pragma once

#include "game/play/hud/MusicTimeBar.h"

namespace rvx {

class DebugMusicTimebar : public MusicTimeBar, public engine::IPointerUp {
public:
    void Describe(engine::Describer&);

    float lastSliderValue = 0; ///< of the last jump

    void OnSliderValueChanged(float value);
    void OnPointerUp(const engine::PointerEvent&) override;

    void OnStarted() override;
    void OnFrame() override {}
};

} // namespace rvx

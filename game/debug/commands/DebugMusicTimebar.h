/// A time bar that doesn't follow the song, but changes its position: the play jumps to where the player releases the
/// slider. Belongs on the object of the slider.
#pragma once

#include "game/play/hud/MusicTimeBar.h"

namespace rvx {

class DebugMusicTimebar : public MusicTimeBar, public engine::IPointerUp {
public:
    void Describe(engine::Describer&);

    float lastSliderValue = 0; ///< slider value at the last jump

    void OnSliderValueChanged(float value);
    void OnPointerUp(const engine::PointerEvent&) override;

    void OnStarted() override;
    void OnFrame() override {}
};

} // namespace rvx

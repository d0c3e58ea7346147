/// Follows the beat of the background music, so that characters in menus dance to what the player hears.
#pragma once

#include "game/sound/BPMTick.h"

namespace rvx {

class MenuBeat : public BPMTick {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;
};

} // namespace rvx

/// The beat of the background music, so that whoever dances to it in a menu hears the same.
#pragma once

#include "game/sound/BPMTick.h"

namespace rvx {

class MenuBeat : public BPMTick {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;
};

} // namespace rvx

/// Tells its listeners of every beat.
#pragma once

#include "engine/object/Component.h"
#include "game/play/ITickable.h"

#include <vector>

namespace rvx {

class BPMTick : public engine::Component {
public:
    void Describe(engine::Describer&);

    int bpm = 0;
    std::vector<engine::Ref<engine::Object>> listTick; ///< in order of adding, each once

    /// Takes objects with an ITickable; others are passed over.
    void Add(engine::Ref<engine::Object> listener);
};

} // namespace rvx

/// What scenes do when something happens: a beat, a moment of the song, a touch. Whoever notices the moment holds a
/// list of these and calls Trigger on each, without knowing what it does.
#pragma once

#include "engine/object/Component.h"

#include <vector>

namespace rvx {

class DoTrigger : public engine::Component {
public:
    void Describe(engine::Describer&);
    virtual void Trigger() {}
};

using TriggerList = std::vector<engine::Ref<DoTrigger>>;

/// Those that are there, in their order.
void TriggerAll(const TriggerList& list);

} // namespace rvx

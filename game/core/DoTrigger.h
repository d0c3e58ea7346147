/// Base class of the actions that scenes run when something happens: a beat, a moment of the song, a touch. The
/// component that detects the moment has a list of triggers and calls Trigger on each, without knowing what it does.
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

/// Calls Trigger on each item of the list that exists, in order.
void TriggerAll(const TriggerList& list);

} // namespace rvx

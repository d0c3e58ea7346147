/// Lets a stage answer to how the play goes: an event for each range of a value.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

#include <vector>

namespace rvx {

struct GameValueChangeEventData {
    void Describe(engine::Describer&);

    float min = 0; ///< belongs to the range
    float max = 0; ///< doesn't
    engine::Event<> trigger;
};

class GameValueChangeEventHandler : public engine::Component {
public:
    void Describe(engine::Describer&);

    float currentValue = 0;
    std::vector<GameValueChangeEventData> listEvents;
};

/// Percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
};

/// The share that is left, from 0 to 1.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
};

} // namespace rvx

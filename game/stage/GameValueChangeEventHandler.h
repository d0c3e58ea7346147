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

    /// Raises the event of the first range that holds the value, each time anew.
    virtual void OnGameValueChange(float value);
    virtual void TriggerEvent();

protected:
    GameValueChangeEventData* FindRange();
    /// Only when it is another range than before.
    void ChangeRange(float value);
};

/// Percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
    void OnStarted() override;
    void OnGameValueChange(float value) override { ChangeRange(value); }
};

/// The share that is left, from 0 to 1.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
    void OnStarted() override;
    void OnGameValueChange(float value) override { ChangeRange(value); }
};

} // namespace rvx

/// Lets a stage react to a value of the play, such as the accuracy: each range of the value has an event.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"

#include <vector>

namespace rvx {

struct GameValueChangeEventData {
    void Describe(engine::Describer&);

    float min = 0; ///< inclusive
    float max = 0; ///< exclusive
    engine::Event<> trigger;
};

class GameValueChangeEventHandler : public engine::Component {
public:
    void Describe(engine::Describer&);

    float currentValue = 0;
    std::vector<GameValueChangeEventData> listEvents;

    /// Raises the event of the first range that contains the value, even if it is the same range as before.
    virtual void OnGameValueChange(float value);
    virtual void TriggerEvent();

protected:
    GameValueChangeEventData* FindRange();
    /// Raises the event only if the value is in another range than before.
    void ChangeRange(float value);
};

/// Reacts to the accuracy in percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
    void OnStarted() override;
    void OnGameValueChange(float value) override { ChangeRange(value); }
};

/// Reacts to the remaining health, from 0 to 1.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
public:
    void Describe(engine::Describer&);
    void OnStarted() override;
    void OnGameValueChange(float value) override { ChangeRange(value); }
};

} // namespace rvx

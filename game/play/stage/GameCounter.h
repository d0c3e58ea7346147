/// Counts for a stage whatever its calls tell it to: targets hit, things collected. Certain counts trigger something.
///
///     +GameCounter  counterID=lamps  maxCount=4  counterText=Score  afterFixCounterText=" of 4"
///         listEvents=[{countMin=4 countMax=4 trigger=AllLit}]
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/core/DoTrigger.h"

#include <string>
#include <vector>

namespace rvx {

struct GameCounterEvent {
    void Describe(engine::Describer&);

    float countMin = 0, countMax = 0; ///< both belong to the range
    engine::Ref<DoTrigger> trigger;
};

class GameCounter : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string counterID; ///< those with the same one share what is stored
    engine::Ref<engine::TextElement> counterText;
    engine::Ref<engine::Image> progressBar;
    float minCount = 0, maxCount = 0; ///< without a most it is 99999
    float currentCount = 0;
    std::string prefixCounterText, afterFixCounterText;
    float offsetCountDisplay = 0;             ///< added to the number that is shown
    std::vector<GameCounterEvent> listEvents; ///< the first that fits is triggered
    bool isSaveCount = false;                 ///< the count outlives the play
    bool isCallEventOnStart = false;

    /// Steps beyond the ends don't count, but trigger.
    void Count(float step);
    void SetCount(float value);

    void OnStarted() override;

private:
    void TriggerFor(float count);
    void ShowCount();
};

} // namespace rvx

/// Counts something for a stage, such as targets that were hit or things that were collected. Can run triggers at
/// certain counts.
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

    float countMin = 0, countMax = 0; ///< the range includes both
    engine::Ref<DoTrigger> trigger;
};

class GameCounter : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string counterID; ///< counters with the same id share the stored count
    engine::Ref<engine::TextElement> counterText;
    engine::Ref<engine::Image> progressBar;
    float minCount = 0, maxCount = 0; ///< maxCount 0 means 99999
    float currentCount = 0;
    std::string prefixCounterText, afterFixCounterText;
    float offsetCountDisplay = 0;             ///< added to the number that is shown
    std::vector<GameCounterEvent> listEvents; ///< only the first one whose range fits is triggered
    bool isSaveCount = false;                 ///< the count is stored and continues in the next play
    bool isCallEventOnStart = false;

    /// Adds `step`. The count stays between minCount and maxCount, but the events are chosen by the unlimited sum.
    void Count(float step);
    void SetCount(float value);

    void OnStarted() override;

private:
    void TriggerFor(float count);
    void ShowCount();
};

} // namespace rvx

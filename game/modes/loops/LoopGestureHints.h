/// Tells what fingers can do with the singers on the stage. A line goes for good once the player has done what it says.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace rvx {

enum class LoopGesture { Mute, Solo, SendAway };

class LoopGestureHints : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> panel;              ///< shown while somebody stands on the stage
    std::vector<engine::Ref<engine::Object>> lines; ///< in the order of the gestures
    engine::Ref<engine::Object> tape;               ///< lies in the same place and wins
    // On a lying screen, from its upper left
    engine::Vec2 besideStage;
    engine::Vec2 aboveStage; ///< where there is no room beside it

    static void OnDone(LoopGesture gesture);

    void OnStarted() override;
    void OnFrame() override;

private:
    void Refresh();
    void Place();

    bool isAnyNew = false;
};

} // namespace rvx

/// Explains the gestures for the singers on the stage. Each line disappears for good once the player has used its
/// gesture.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace rvx {

enum class LoopGesture { Mute, Solo, SendAway };

class LoopGestureHints : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> panel;              ///< visible while the player has a singer on the stage
    std::vector<engine::Ref<engine::Object>> lines; ///< in the order of the gestures
    /// The recorder; it has the same place, and hides the hints while it is visible.
    engine::Ref<engine::Object> tape;
    // Positions in a wide window, from its upper left corner
    engine::Vec2 besideStage;
    engine::Vec2 aboveStage; ///< if there is no room beside it

    static void OnDone(LoopGesture gesture);

    void OnStarted() override;
    void OnFrame() override;

private:
    void Refresh();
    void Place();

    bool isAnyNew = false;
};

} // namespace rvx

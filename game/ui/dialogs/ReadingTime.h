/// Disables the controls of a dialog until the player had time to read it. Then enables all of them, also those that
/// were disabled before.
///
///     RewardReceivedPopup  active=no
///         +ReadingTime  seconds=0.8
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class ReadingTime : public engine::Component {
public:
    void Describe(engine::Describer&);

    float seconds = 0.8f; ///< real time since the dialog opened, even during a pause

    void OnEnabled() override;
    void OnFrame() override;

private:
    void SetUsable(bool value);

    double openedAt = 0;
    bool isOver = false;
};

} // namespace rvx

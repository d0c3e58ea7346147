/// For a window that nobody should miss: what can be pressed in it waits until it can have been read.
///
///     RewardReceivedPopup  active=no
///         +ReadingTime  seconds=0.8
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class ReadingTime : public engine::Component {
public:
    void Describe(engine::Describer&);

    float seconds = 0.8f; ///< since it opened, also in a pause

    void OnEnabled() override;
    void OnFrame() override;

private:
    void SetUsable(bool value);

    double openedAt = 0;
    bool isOver = false;
};

} // namespace rvx

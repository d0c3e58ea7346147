/// Lets players press the lanes with keys. During a song, each key acts as a finger that belongs to a lane. Keys are
/// named as on an American keyboard. On other keyboards the keys at the same places are used.
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace rvx {

class LaneKeys : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// One key for each lane, then a second one for each.
    std::vector<std::string> keys{"D", "F", "J", "K", "Left", "Down", "Up", "Right"};
    /// Used by the upper or right one of two players.
    bool isOpponent = false;

    /// Returns true if a lane key was pressed in this frame. Used by dialogs during a play. While keys don't press
    /// lanes, only the keys of the first set count, because the arrow keys then select buttons.
    bool WentDown() const;

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    std::vector<int> codes;
};

} // namespace rvx

/// Lets keys press the lanes: while a song is played each is a finger that knows its lane. Keys are named as on an
/// American keyboard, and lie at the same places on all others.
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace rvx {

class LaneKeys : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> keys{"D", "F", "J", "K", "Left", "Down", "Up", "Right"}; ///< for all lanes, and again
    bool isOpponent = false;                                                          ///< of two players the upper one

    /// For who talks meanwhile. While the arrow keys press no lane they lead to buttons.
    bool WentDown() const;

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    std::vector<int> codes;
};

} // namespace rvx

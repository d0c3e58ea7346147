/// Animated pictures for a note, by lane, set in its template. They are shown in a loop by the parts of the note that
/// have an ImageAnimate.
#pragma once

#include "engine/view/ImageAnimate.h"

namespace rvx {

class NoteSpriteList : public engine::Component {
public:
    using Frames = std::vector<engine::SpriteListData>;

    void Describe(engine::Describer&);

    Frames iconSpriteList, iconSpriteListOpponent;
    Frames lineSpriteList, lineSpriteListOpponent;
    Frames lineEndSpriteList, lineEndSpriteListOpponent;
};

} // namespace rvx

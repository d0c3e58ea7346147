/// Moving pictures for a note's template, by lane: each part shows them in a loop if it can.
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

/// Two halves of a screen: one above the other, or side by side when the screen lies. They are made smaller where they
/// don't fit, and get the room that is left.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

/// Fills the cell with a part, drawn smaller where it would have less room than it needs, and up to `largest` times as
/// large where it has more.
void FitInto(const engine::Rect& cell, engine::Object& part, engine::Vec2 least, float largest = 1);

class ScreenHalves : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> first, second;
    engine::Vec2 firstSize, secondSize; ///< the least that each needs, in units
    float firstShare = 0.5f; ///< of the height, one above the other, while the second gets its least; 0: what it needs

    // When the screen lies
    engine::Vec2 firstLying, secondLying; ///< the least that each needs, if it is another one
    engine::Vec2 firstHigher;             ///< what does for the first as well: it has the one in which it is larger
    float shareLying = 0.5f;              ///< of the width, for the first
    float largestLying = 1;               ///< how much larger both may be drawn side by side
    bool staysStacked = false;            ///< one above the other all the same: the share is of the height
    std::vector<OtherPlace> placesLying;  ///< parts of them that lie elsewhere

    std::vector<engine::Ref<engine::Object>> onlyStacked, onlyBeside; ///< parts that are there in one arrangement

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();
    bool Lies(const engine::Rect& room) const;
    float LargestBeside(const engine::Rect& cell, engine::Vec2 least) const;
    void ShowParts(bool isLying);

    engine::Vec2 arranged; ///< the size for which they lie right
    bool wasLying = false;
};

} // namespace rvx

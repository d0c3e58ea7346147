/// Places the two halves of a screen one above the other, or side by side if the screen is wider than high. Draws a
/// half smaller if it doesn't fit. Together they fill the whole room.
#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "game/ui/layout/OtherPlace.h"

#include <vector>

namespace rvx {

/// Makes a part fill the cell. Draws it smaller if the cell has less room than `least`, and up to `largest` times as
/// large if it has more.
void FitInto(const engine::Rect& cell, engine::Object& part, engine::Vec2 least, float largest = 1);

class ScreenHalves : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> first, second;
    engine::Vec2 firstSize, secondSize; ///< the least size of each half, in units
    /// The first half's share of the height, if the second one keeps its least size. 0: the first one gets its least
    /// height.
    float firstShare = 0.5f;

    // For screens that are wider than high
    engine::Vec2 firstWide, secondWide; ///< the least size of each half, if it differs
    /// Another possible least size of the first half. The one in which it is drawn larger is used.
    engine::Vec2 firstHigher;
    float shareWide = 0.5f;             ///< the first half's share of the width
    float largestLying = 1;             ///< the largest scale of both halves side by side
    bool staysStacked = false;          ///< keeps one above the other; shareWide is of the height then
    std::vector<OtherPlace> placesWide; ///< parts with other positions

    /// Parts that are only shown on upright screens, and on wide ones.
    std::vector<engine::Ref<engine::Object>> onlyStacked, onlyBeside;

    void OnEnabled() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    void Arrange();
    bool IsWide(const engine::Rect& room) const;
    float LargestBeside(const engine::Rect& cell, engine::Vec2 least) const;
    void ShowParts(bool isWide);

    engine::Vec2 arranged; ///< the size for which the halves were arranged last
    bool wasLying = false;
};

} // namespace rvx

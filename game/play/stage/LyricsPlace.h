/// Places the words of a song below the targets, so that they do not cover arriving notes. If there is no room, or if
/// notes rise, the words stay where the scene has them, and notes pass behind them. If notes rise in the lanes of both
/// singers, the words are between these lanes. If a gun stands below the targets, the words are above its sight.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Transform.h"

#include <optional>

namespace rvx {

class GameController;

class LyricsPlace : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnFrame() override;

    engine::Ref<engine::Object> text; ///< as wide as the window, so that most words fit in one line

private:
    void FitBetweenLanes(GameController& play, float screenWidth);
    void PlaceBelowTargets(const GameController& play, float screenHeight);
    void PlaceAboveSight(const GameController& play, float screenHeight);
    /// Moves the middle of the words to this height above the bottom of the screen.
    void PlaceMiddle(float height);

    std::optional<engine::RectShape> usual;
};

} // namespace rvx

/// Places the words of a song below the targets, so that arriving notes do not cover them. If there is no room, the
/// words stay above the targets, where the scene has them. If notes rise in the lanes of both singers, the words are
/// between these lanes.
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

    std::optional<engine::RectShape> usual;
};

} // namespace rvx

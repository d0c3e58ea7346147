/// Gives a sprite the colours of a film. They lie in a track beside it, since reading pictures takes time; whoever
/// makes a stage calls `Record` once, lets the film play to its end, and copies the two lists into the scene.
#pragma once

#include "engine/object/Routine.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/SpriteRenderer.h"

#include <vector>

namespace rvx {

class ColorFromVideo : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoPlayer;
    engine::Ref<engine::SpriteRenderer> targetSpriteRenderer;
    std::vector<engine::Color> Colors;
    std::vector<double> ColorTimes; ///< of the film, from which each colour holds. The last one only ends the track
    int deltaColorChange = 5;       ///< of 255: smaller changes make no new entry
    engine::Color lastColor{0, 0, 0, 0};

    void Record();

    void OnStarted() override;

private:
    engine::Routine Follow();
    void TakeColor();
    void Show(const engine::Color& color);
};

} // namespace rvx

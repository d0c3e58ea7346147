/// Gives a sprite the colours of a film. They are stored in the scene, because measuring them takes time. To record
/// them, the author of a stage calls `Record`, lets the film play to its end, and copies the two lists into the scene.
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
    /// Times of the film from which the colours apply. The last entry only ends the list.
    std::vector<double> ColorTimes;
    int deltaColorChange = 5; ///< smaller changes aren't recorded; the full range is 255
    engine::Color lastColor{0, 0, 0, 0};

    void Record();

    void OnStarted() override;

private:
    engine::Routine Follow();
    void TakeColor();
    void Show(const engine::Color& color);
};

} // namespace rvx

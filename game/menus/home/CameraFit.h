/// Shows as much of a scene as the window's shape asks for: a narrow one all of its width, a broad one no more than
/// there is painted.
#pragma once

#include "engine/view/Camera.h"

namespace rvx {

class CameraFit : public engine::Component {
public:
    void Describe(engine::Describer&);

    float height = 10; ///< world units that are usually seen
    float narrowest = 5.625f, broadest = 9;
    float sink = 0;  ///< the way down for each unit by which less is seen
    float aside = 0; ///< how far to the left the middle stands in a lying window; 1 is its edge
    float rise = 0;  ///< in a lying window, for each unit that a banner covers

    void OnEnabled() override { Fit(); }
    void OnFrame() override { Fit(); }

private:
    void Fit();
};

} // namespace rvx

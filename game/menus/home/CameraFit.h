/// Adapts the visible part of a scene to the shape of the window. The visible width is at least `narrowest`, so that
/// the important part can be seen, and at most `broadest`, because no more is painted.
#pragma once

#include "engine/view/Camera.h"

namespace rvx {

class CameraFit : public engine::Component {
public:
    void Describe(engine::Describer&);

    float height = 10; ///< visible height in world units, unless the width is limited
    float narrowest = 5.625f, broadest = 9;
    float sink = 0;  ///< how far the camera moves down for each unit of height that isn't visible
    float aside = 0; ///< how far left of its centre a wide window shows the middle of the scene; 1 is the edge
    float rise = 0;  ///< how far the scene moves up in a wide window for each unit that a banner covers

    void OnEnabled() override { Fit(); }
    void OnFrame() override { Fit(); }

private:
    void Fit();
};

} // namespace rvx

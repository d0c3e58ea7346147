/// Decides whether the canvas is scaled by the screen's width or by its height, so that everything placed within the
/// reference resolution fits any screen.
#pragma once

#include "engine/ui/Canvas.h"

namespace rvx {

class CanvasScaleMatchModifier : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 ReferenceResolution{640, 640 * 16 / 9.0f};
    /// Decides again whenever the window changes, and exchanges width and height of the reference for wide windows. If
    /// false, the shape of the screen at creation decides.
    bool followsScreen = false;
    /// Keeps the units as large as on a screen that fills the window. For overlays that stay while the screen below
    /// them changes, and with it the screen's shape.
    bool followsWindow = false;

    void OnCreated() override;
    void OnFrame() override;
    void UpdateScaleFactor();

private:
    engine::Ref<engine::CanvasScaler> canvasScaler;
    engine::Vec2 lastScreen, lastWindow;
};

} // namespace rvx

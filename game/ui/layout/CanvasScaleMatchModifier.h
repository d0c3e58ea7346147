/// Decides whether the units of its canvas follow the screen's width or its height, so that what was placed for the
/// reference fits every shape of screen.
#pragma once

#include "engine/ui/Canvas.h"

namespace rvx {

class CanvasScaleMatchModifier : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Vec2 ReferenceResolution{640, 640 * 16 / 9.0f};
    /// Decides anew when the window changes, and keeps the units as large when it is turned. Without it the shape at
    /// creation counts.
    bool followsScreen = false;
    /// The units are as large as on a screen that fills the window: for pages that stay while the one below them goes,
    /// and with it the screen's shape.
    bool followsWindow = false;

    void OnCreated() override;
    void OnFrame() override;
    void UpdateScaleFactor();

private:
    engine::Ref<engine::CanvasScaler> canvasScaler;
    engine::Vec2 lastScreen, lastWindow;
};

} // namespace rvx

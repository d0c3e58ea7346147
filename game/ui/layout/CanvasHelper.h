/// Fits the child "SafeArea" of its canvas to the part of the screen without camera holes and round corners. The oldest
/// active helper watches the screen for all others, and raises the events.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/view/Screen.h"

#include <vector>

namespace rvx {

class CanvasHelper : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Event<> onOrientationChange, onResolutionChange;
    static bool isLandscape() { return landscape; } ///< false until the first change

    /// Both return sizes in units of a canvas: that of the oldest helper, and that of the oldest one with a "SafeArea".
    static engine::Vec2 GetCanvasSize();
    static engine::Vec2 GetSafeAreaSize();

    void OnCreated() override;
    void OnStarted() override { ApplySafeArea(); }
    void OnFrame() override;
    void OnDestroyed() override { std::erase(helpers, engine::Ref<CanvasHelper>(this)); }

private:
    void ApplySafeArea();
    static void HandleOrientationChange();
    static void HandleSafeAreaChange();

    static inline std::vector<engine::Ref<CanvasHelper>> helpers;
    static inline bool landscape = false, screenChangeVarsInitialized = false;
    static inline engine::ScreenOrientation lastOrientation = engine::ScreenOrientation::Portrait;
    static inline engine::Vec2 lastResolution;
    static inline engine::Rect lastSafeArea;

    engine::Ref<engine::Object> safeArea;
};

} // namespace rvx

/*
 * Keeps the "SafeArea" objects within the safe part of the screen and reports changes of the
 * screen. Each helper adds itself to a static list when created and leaves it when destroyed. The
 * values seen last are static too, and the first running helper in the list compares them with the
 * screen in OnFrame. So a change raises its event once, however many canvases there are.
 */
#include "game/ui/layout/CanvasHelper.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CanvasHelper) {}

void CanvasHelper::OnCreated()
{
    helpers.push_back(this);
    safeArea = GetObject().Find("SafeArea");
    // Drops a child without a rectangle, because later code uses Shape() without a check.
    if (safeArea && !safeArea->transform.Shape())
        safeArea.Reset();
    // Later helpers must not overwrite these values, or a change that nobody has handled yet would
    // be lost.
    if (screenChangeVarsInitialized)
        return;
    LogInfo("CanvasHelper :: screenChangeVarsInitialized");
    lastOrientation = Screen::Orientation();
    lastResolution = Screen::Size();
    lastSafeArea = Screen::SafeArea();
    screenChangeVarsInitialized = true;
}

void CanvasHelper::ApplySafeArea()
{
    if (!safeArea)
        return;
    // Uses the size of the screen, because canvases fill it, and an inactive canvas doesn't know its size yet.
    const Rect safe = Screen::SafeArea();
    const Vec2 whole = Screen::Size();
    RectShape shape = *safeArea->transform.Shape();
    // Anchors are fractions of the parent. On a screen 2000 high with a safe area from 100 to
    // 1900, they are 0.05 and 0.95.
    shape.anchorMin = {safe.x / whole.x, safe.y / whole.y};
    shape.anchorMax = {safe.Right() / whole.x, safe.Top() / whole.y};
    safeArea->transform.SetShape(shape);
}

void CanvasHelper::OnFrame()
{
    // Passes over helpers that aren't running, so the next one takes over the watch.
    const auto watching = std::ranges::find_if(helpers, [](const auto& helper) { return helper->IsRunning(); });
    if (*watching != Ref<CanvasHelper>(this))
        return;
    if (Screen::Orientation() != lastOrientation)
        HandleOrientationChange();
    if (Screen::Size() != lastResolution) { // windows can change their size without a change of orientation
        lastResolution = Screen::Size();
        // Set before the event, so that its handlers can already ask isLandscape(). A square
        // counts as upright.
        landscape = lastResolution.x > lastResolution.y;
        onResolutionChange();
    }
    if (Screen::SafeArea() != lastSafeArea)
        HandleSafeAreaChange();
}

void CanvasHelper::HandleOrientationChange()
{
    const ScreenOrientation now = Screen::Orientation();
    const EnumInfo& names = EnumOf<ScreenOrientation>();
    LogInfo("Orientation changed from {} to {} at {}", names.Text(int64_t(lastOrientation)), names.Text(int64_t(now)),
            float(Time::Now()));
    lastOrientation = now;
    // Also stores the size, so OnFrame finds no difference afterwards and a turn doesn't raise
    // onResolutionChange as well.
    lastResolution = Screen::Size();
    landscape = now == ScreenOrientation::LandscapeLeft || now == ScreenOrientation::LandscapeRight;
    onOrientationChange();
}

void CanvasHelper::HandleSafeAreaChange()
{
    lastSafeArea = Screen::SafeArea();
    for (size_t i = 0; i < helpers.size(); ++i)
        helpers[i]->ApplySafeArea();
}

Vec2 CanvasHelper::GetCanvasSize()
{
    return helpers.empty() ? Vec2{} : helpers.front()->GetTransform().Shape()->sizeDelta;
}

Vec2 CanvasHelper::GetSafeAreaSize()
{
    for (const Ref<CanvasHelper>& helper : helpers)
        if (helper->safeArea)
            return helper->safeArea->transform.Shape()->sizeDelta;
    return GetCanvasSize();
}

} // namespace rvx

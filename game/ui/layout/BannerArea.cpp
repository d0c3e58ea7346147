/*
 * Sizes a strip to the height of the banner and lifts the listed elements to its upper edge. The
 * static ratio heightDevideWidth drives everything: OnFrame compares it and the resulting height
 * with the values applied last, and calls ApplyBannerRatio only on a difference. HeightOn and
 * RaiseAbove read the same ratio and need no instance.
 */
#include "game/ui/layout/BannerArea.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/layout/LayoutRectExtensions.h"

#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(BannerArea)
{
    FIELDS(listReposition, onShowBanner, onHideBanner)
    RUNTIME(heightDevideWidth)
    CALLABLE(Show, Hide)
    NEEDS_RECT()
}

void BannerArea::OnCreated()
{
    ins = this;
    GetObject().SetLastSibling();
}

float BannerArea::HeightOn(Object& element)
{
    const Ref<Canvas> canvas = Canvas::Of(element);
    // A ratio of 0.125 on a canvas 700 wide gives 87.5 + 10, cut to 97. With ratio 0, the margin
    // of 10 remains.
    return std::trunc((canvas ? canvas->GetTransform().Size().x : 0) * heightDevideWidth + 10);
}

void BannerArea::OnFrame()
{
    if (PlayerDataPrefs::isDebugMode && Input::Get().WentDown('b'))
        heightDevideWidth = 0.1f;
    const float height = HeightOn(GetObject()); // also changes with the width of the window
    // The ratio applied last starts at -1, so the first frame gets past this check even without a
    // banner.
    if (lastAppliedRatio == heightDevideWidth && lastAppliedHeight == height)
        return;
    lastAppliedRatio = heightDevideWidth;
    lastAppliedHeight = height;
    ApplyBannerRatio(heightDevideWidth, height);
}

void BannerArea::RaiseAbove(Object& element) { LayoutRectExtensions::SetBottom(element, HeightOn(element)); }

void BannerArea::ApplyBannerRatio(float ratio, float height)
{
    Transform& own = GetTransform();
    // A strip at y = -20 becomes 20 higher, to make up for its lower position.
    own.SetSize({own.Size().x, height - own.Shape()->anchoredPosition.y});
    for (const Ref<Object>& element : listReposition)
        if (element && element->transform.Shape())
            LayoutRectExtensions::SetBottom(*element, height);
    onSizeChanged();
    (ratio > 0 ? onShowBanner : onHideBanner)();
}

Vec3 BannerArea::ScreenToWorldInOtherCamera(Vec2 screenPoint, const Camera& camera)
{
    // Cameras look straight ahead, so they only see what is in front of them.
    const float distance = -camera.GetTransform().Position().z;
    return distance > 0 ? camera.ScreenToWorld({screenPoint.x, screenPoint.y, distance}) : Vec3();
}

} // namespace rvx

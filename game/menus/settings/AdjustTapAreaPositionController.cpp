#include "game/menus/settings/AdjustTapAreaPositionController.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/ui/layout/BannerArea.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(AdjustTapAreaPositionController)
{
    FIELDS(tapArea)
    RUNTIME(settingController)
    CALLABLE(Show, OnClickApply)
}

// Pixels
constexpr float UsualHeight = 300;
constexpr float LowerMargin = 125, UpperMargin = 150; ///< above the banner; below the middle of the screen

float AdjustTapAreaPositionController::LowestPlace() const { return bannerHeight + LowerMargin; }
float AdjustTapAreaPositionController::HighestPlace() { return float(Screen::Height()) * 0.5f - UpperMargin; }

void AdjustTapAreaPositionController::OnEnabled()
{
    isDragged = false;
    RefreshBannerHeight();
    Show();
}

void AdjustTapAreaPositionController::OnStarted()
{
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { RefreshBannerHeight(); });
}

void AdjustTapAreaPositionController::RefreshBannerHeight()
{
    const bool hasBanner = BannerArea::heightDevideWidth > 0 && AdsManager::ins;
    bannerHeight = hasBanner ? AdsManager::ins->GetBannerHeight() : 0;
}

void AdjustTapAreaPositionController::Show()
{
    const float own = SettingController::CustomTapAreaPosition();
    const float usual = std::min(UsualHeight, std::max(LowestPlace(), HighestPlace())); // a low window has little room
    markerPosition = {float(Screen::Width() / 2), own == SettingController::NoCustomPosition ? usual : own, 0};
    tapArea->transform.SetPosition(markerPosition);
}

/// A finger that has come down where the strip may be takes it along, as far as it may go.
void AdjustTapAreaPositionController::OnFrame()
{
    const std::vector<Touch>& touches = Input::Get().Touches();
    if (touches.empty())
        return;
    const float height = touches.front().position.y, lowest = LowestPlace(), highest = HighestPlace();
    if (touches.front().phase == TouchPhase::Began)
        isDragged = height >= lowest && height <= highest;
    if (isDragged)
        tapArea->transform.SetPosition({markerPosition.x, std::clamp(height, lowest, highest), markerPosition.z});
}

void AdjustTapAreaPositionController::OnClickApply() { GetObject().SetActive(false); }

void AdjustTapAreaPositionController::OnDisabled()
{
    if (settingController && tapArea)
        settingController->OnUpdateCustomTapAreaPosition(std::trunc(tapArea->transform.Position().y));
}

} // namespace rvx

#include "game/menus/settings/AdjustTapAreaPositionController.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/SizeWatch.h"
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

/// Pixels: the smallest distance from the banner, and from the middle of the screen.
constexpr float LowerMargin = 125, UpperMargin = 150;

float AdjustTapAreaPositionController::LowestPlace() const { return bannerHeight + LowerMargin; }
float AdjustTapAreaPositionController::HighestPlace() { return float(Screen::Height()) * 0.5f - UpperMargin; }

void AdjustTapAreaPositionController::OnEnabled()
{
    isDragged = wasDragged = false;
    RefreshBannerHeight();
    Show();
}

void AdjustTapAreaPositionController::OnStarted()
{
    if (BannerArea::ins)
        BannerArea::ins->onSizeChanged.Add(this, [this] { FollowScreen(); });
    SizeWatch::Of(GetObject()).Add(this, [this] { FollowScreen(); });
}

/// Called when the screen or the banner changes its size. A tap area that was moved keeps its share of the screen's
/// height, as stored heights do.
void AdjustTapAreaPositionController::FollowScreen()
{
    RefreshBannerHeight();
    if (wasDragged)
        MoveTo(std::round(height * float(Screen::Height()) / screenHeight));
    else
        Show();
}

void AdjustTapAreaPositionController::RefreshBannerHeight()
{
    const bool hasBanner = BannerArea::heightDevideWidth > 0 && AdsManager::ins;
    bannerHeight = hasBanner ? AdsManager::ins->GetBannerHeight() : 0;
}

/// Begins at the current height, so that the tap area doesn't move if the player only looks and leaves.
void AdjustTapAreaPositionController::Show()
{
    const float own = SettingController::CustomTapAreaPosition(), usual = SettingController::UsualTapAreaHeight();
    const float seen = usual > bannerHeight ? usual : LowestPlace();
    MoveTo(own == SettingController::NoCustomPosition ? seen : own);
}

void AdjustTapAreaPositionController::MoveTo(float newHeight)
{
    height = newHeight;
    screenHeight = float(Screen::Height());
    tapArea->transform.SetPosition({float(Screen::Width() / 2), height, 0});
}

/// Moves the tap area with the arrow keys, or with a finger that was put down inside the allowed range. It can't leave
/// this range.
void AdjustTapAreaPositionController::OnFrame()
{
    constexpr float KeySpeed = 0.3f; // screen heights per second
    const std::vector<Touch>& touches = Input::Get().Touches();
    const float lowest = LowestPlace(), highest = HighestPlace();
    const float byKeys = float(Input::Get().IsHeld(Key::Up)) - float(Input::Get().IsHeld(Key::Down));
    if (byKeys != 0) {
        wasDragged = true;
        MoveTo(std::clamp(height + byKeys * KeySpeed * screenHeight * Time::UnscaledDelta(), lowest, highest));
    }
    if (touches.empty())
        return;
    const float touched = touches.front().position.y;
    if (touches.front().phase == TouchPhase::Began)
        isDragged = touched >= lowest && touched <= highest;
    if (!isDragged)
        return;
    wasDragged = true;
    MoveTo(std::clamp(touched, lowest, highest));
}

void AdjustTapAreaPositionController::OnClickApply() { GetObject().SetActive(false); }

void AdjustTapAreaPositionController::OnDisabled()
{
    if (settingController && tapArea)
        settingController->OnUpdateCustomTapAreaPosition(std::trunc(height));
}

} // namespace rvx

/// Covers the screen with a picture of the tap area, which the player drags up or down. However the screen is left, the
/// height counts from then on.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SettingScreen;

class AdjustTapAreaPositionController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<SettingScreen> settingController; ///< who made it, and hears of the height
    engine::Ref<engine::Object> tapArea;          ///< stands on an overlay canvas: its place is in pixels

    void Show();
    void OnClickApply();
    void RefreshBannerHeight();

    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    static float HighestPlace();
    float LowestPlace() const;
    void MoveTo(float newHeight);
    void FollowScreen();

    float height = 0, screenHeight = 0; ///< pixels: where it stands, of which the screen had so many
    float bannerHeight = 0;
    bool isDragged = false, wasDragged = false; ///< right now; since it was opened
};

} // namespace rvx

/// Lets the player drag a picture of the tap area up or down. Stores the height when the screen is closed, no matter
/// how.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

class SettingScreen;

class AdjustTapAreaPositionController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<SettingScreen> settingController; ///< the settings that opened this screen and receive the height
    engine::Ref<engine::Object> tapArea;          ///< on an overlay canvas, so its position is in pixels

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

    float height = 0, screenHeight = 0; ///< pixels: the height of the tap area, and that of the screen when it was set
    float bannerHeight = 0;
    bool isDragged = false, wasDragged = false; ///< dragged right now; moved since the screen was opened
};

} // namespace rvx

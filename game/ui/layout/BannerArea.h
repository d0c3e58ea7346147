/// The strip at the bottom of a canvas that a banner may cover. Elements above it move when the banner changes.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/view/Camera.h"

#include <vector>

namespace rvx {

class BannerArea : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline float heightDevideWidth = 0; ///< height / width of the banner; 0: there is none
    static inline engine::Ref<BannerArea> ins; ///< the newest one

    /// Elements whose lower edge is kept at the upper edge of the strip.
    std::vector<engine::Ref<engine::Object>> listReposition;
    engine::Event<> onSizeChanged;
    engine::Event<> onShowBanner, onHideBanner; ///< bound in scenes

    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }
    /// Returns the height of the banner with a small margin, in units of the element's canvas.
    static float HeightOn(engine::Object& element);
    /// Moves the element's lower edge above the banner. For dialogs and other elements that open over a screen.
    static void RaiseAbove(engine::Object& element);
    /// Returns the position at depth 0 of the camera's world that appears at this point of the screen. Returns zero if
    /// the camera doesn't look there.
    static engine::Vec3 ScreenToWorldInOtherCamera(engine::Vec2 screenPoint, const engine::Camera& camera);

    void OnCreated() override;
    void OnFrame() override;

private:
    void ApplyBannerRatio(float ratio, float height);

    float lastAppliedRatio = -1, lastAppliedHeight = 0;
};

} // namespace rvx

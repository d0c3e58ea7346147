/// The strip at the bottom of a canvas that an advertisement may cover. What stands above it moves along.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/view/Camera.h"

#include <vector>

namespace rvx {

class BannerArea : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline float heightDevideWidth = 0; ///< of the banner that is shown; 0: there is none
    static inline engine::Ref<BannerArea> ins; ///< the newest

    std::vector<engine::Ref<engine::Object>> listReposition; ///< their lower edges lie on the strip's upper one
    engine::Event<> onSizeChanged;
    engine::Event<> onShowBanner, onHideBanner; ///< bound in scenes

    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }
    /// Of the banner, in units of the element's canvas, with a little distance.
    static float HeightOn(engine::Object& element);
    /// For what opens over a screen: its lower edge comes to lie above the banner.
    static void RaiseAbove(engine::Object& element);
    /// Where a point of the screen lies at depth 0 in the camera's world; zero when it looks elsewhere.
    static engine::Vec3 ScreenToWorldInOtherCamera(engine::Vec2 screenPoint, const engine::Camera& camera);

    void OnCreated() override;
    void OnFrame() override;

private:
    void ApplyBannerRatio(float ratio, float height);

    float lastAppliedRatio = -1, lastAppliedHeight = 0;
};

} // namespace rvx

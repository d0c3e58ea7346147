/// Fills the banner places of a screen: from the stored list if it is recent enough, otherwise from the server. At most
/// once a day, also sends to the server how often banners were shown and clicked.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/banners/CloudAdsBannerItemController.h"

namespace rvx {

class CloudAdsBannerController : public engine::Component {
public:
    void Describe(engine::Describer&);

    using Slot = engine::Ref<CloudAdsBannerItemController>;
    Slot fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner; ///< each may be null

    void OnFrame() override;

    /// The full-screen banner opens at most once per run of the program, not at each return to this screen.
    static inline bool wasFullscreenShown = false;

private:
    static bool IsTimeToStart();
    void Begin();
    static void SubmitCounters();
    void ShowBanners(const CloudAdsBannerCollection& collection);
    engine::Routine Fill(Slot slot, std::vector<CloudAdsBanner> banners);
    engine::Routine OfferUpdate(std::vector<CloudAdsBanner> banners);
    engine::Routine ShowFullscreenBanner(std::vector<CloudAdsBanner> banners);

    bool isStarted = false;
};

} // namespace rvx

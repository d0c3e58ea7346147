/// Fills a screen's places for banners: from the last list while it is young enough, else from the server. Once a day
/// it tells the server what was seen and pressed.
#pragma once

#include "engine/object/Routine.h"
#include "game/menus/banners/CloudAdsBannerItemController.h"

namespace rvx {

class CloudAdsBannerController : public engine::Component {
public:
    void Describe(engine::Describer&);

    using Slot = engine::Ref<CloudAdsBannerItemController>;
    Slot fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner; ///< each may be missing

    void OnFrame() override;

    static inline bool hasGreeted = false; ///< the full-screen banner comes once in a run, not at each way back

private:
    static bool IsTimeToStart();
    void Begin();
    static void SubmitCounters();
    void ShowBanners(const CloudAdsBannerCollection& collection);
    engine::Routine Fill(Slot slot, std::vector<CloudAdsBanner> banners);
    engine::Routine OfferUpdate(std::vector<CloudAdsBanner> banners);
    engine::Routine Greet(std::vector<CloudAdsBanner> banners);

    bool isStarted = false;
};

} // namespace rvx

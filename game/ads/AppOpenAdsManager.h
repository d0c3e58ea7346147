/// Shows an advertisement while the home screen loads, and another one when the player comes back to the program. New
/// players don't see them, and they don't come soon after other advertisements.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Component.h"
#include "game/ads/AdsNetwork.h"

namespace rvx {

class AppOpenAdsManager : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AppOpenAdsManager> ins;

    float lastTimeShowAppOpenAd = -1000000; ///< seconds of real time; screens can set it to delay the next one

    /// Loads an advertisement. `loaded` is only called if there is one.
    void AppOpen_LoadAds(std::function<void()> loaded = {});
    bool AppOpen_IsAdAvailable(bool checksGap) const;
    void AppOpen_ShowAdIfAvailable(bool checksGap);
    bool IsShowing() const { return isShowing; }

    void OnCreated() override { ins = this; }
    void OnPaused(bool isPaused) override;

private:
    bool HasGap() const;
    void End();

    std::shared_ptr<FullScreenAd> ad;
    engine::DateTime loadTime;
    bool isShowing = false;
    bool wasMusicPlaying = false;
    int shownCount = 0; ///< in this run
};

} // namespace rvx

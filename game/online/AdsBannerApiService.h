/// Loads our own banners from their server, and reports how often they were seen and clicked.
#pragma once

#include "game/content/songs/CloudAdsBannerCollection.h"
#include "game/data/AdsBannerStorage.h"
#include "game/online/RequestService.h"

namespace rvx {

/// Reports a click on one banner at once.
struct OnAdsBannerClickedRequest {
    OnAdsBannerClickedRequest();
    void Describe(engine::Describer&);

    std::string bannerId, gamePackageId, os;
    std::vector<BannerCounter> bannerCounters;
};

struct OnAdsBannerViewedRequest {
    OnAdsBannerViewedRequest();
    void Describe(engine::Describer&);

    std::string rawBannerIds, gamePackageId, os;
    std::vector<BannerCounter> bannerCounters;
};

struct AdsBannerEventRequest : ExtendedRequest {
    void Describe(engine::Describer&);

    std::vector<BannerCounter> bannerCounters;
};

class AdsBannerApiService : public RequestServiceBase {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<AdsBannerApiService> ins;

    void GetAdsBanners(OnSuccess<CloudAdsBannerCollection> onSuccess, OnFailed onFailed);
    void OnAdsBannerClicked(const OnAdsBannerClickedRequest& request);
    void OnAdsBannerViewed(const OnAdsBannerViewedRequest& request);
    /// Reports counted views and clicks. If the server doesn't accept them, they are added to the counters again, and
    /// reported another day.
    void SubmitBannerEvents(const AdsBannerEventRequest& request);

    void OnCreated() override { ins = this; }

private:
    template<class T>
    void Post(const char* path, const T& request, OnSuccess<GeneralResponse> onSuccess = {}, OnFailed onFailed = {});
};

} // namespace rvx

/*
 * Sends the requests about advertising banners to the address and with the headers that Find
 * returns for one named place. One query fetches the banners, while clicks, views and collected
 * counters are posted to paths below the same address. Clicks and views are sent without handlers
 * for the answer, but SubmitBannerEvents returns its counters to the storage if the server doesn't
 * accept them.
 */
#include "game/online/AdsBannerApiService.h"

#include "engine/app/Device.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

using namespace engine;

DESCRIBE(OnAdsBannerClickedRequest) { FIELDS(bannerId, gamePackageId, os, bannerCounters) }
DESCRIBE(OnAdsBannerViewedRequest) { FIELDS(rawBannerIds, gamePackageId, os, bannerCounters) }
DESCRIBE(AdsBannerEventRequest)
{
    BASES(ExtendedRequest)
    FIELDS(bannerCounters)
}
DESCRIBE(AdsBannerApiService) { BASES(RequestServiceBase) }

static constexpr const char* PlaceName = "BANNER";
static constexpr const char* Os = "android";

OnAdsBannerClickedRequest::OnAdsBannerClickedRequest() : gamePackageId(Device::ApplicationId), os(Os) {}
OnAdsBannerViewedRequest::OnAdsBannerViewedRequest() : gamePackageId(Device::ApplicationId), os(Os) {}

template<class T>
void AdsBannerApiService::Post(const char* path, const T& request, OnSuccess<GeneralResponse> onSuccess,
                               OnFailed onFailed)
{
    // The path is appended directly to the address, so it has to start with its own slash.
    const Place place = Find(PlaceName);
    SendRequest(AppHttpClient::Post(place.url + path, request, place.headers), std::move(onSuccess),
                std::move(onFailed));
}

void AdsBannerApiService::GetAdsBanners(OnSuccess<CloudAdsBannerCollection> onSuccess, OnFailed onFailed)
{
    const Place place = Find(PlaceName);
    const AppHttpClient::Queries queries = {{"gamePackageId", Device::ApplicationId}, {"os", Os}};
    SendRequest(AppHttpClient::Get(place.url, place.headers, queries), std::move(onSuccess), std::move(onFailed));
}

void AdsBannerApiService::OnAdsBannerClicked(const OnAdsBannerClickedRequest& request) { Post("/click", request); }

void AdsBannerApiService::OnAdsBannerViewed(const OnAdsBannerViewedRequest& request)
{
    DebugLog::Log("VIEW: {}", ToJson(request, 4));
    Post("/view", request);
}

void AdsBannerApiService::SubmitBannerEvents(const AdsBannerEventRequest& request)
{
    // Holds its own copy of the counters, because the answer can arrive after the caller's request
    // object is gone.
    auto giveBack = [counters = request.bannerCounters] {
        DebugLog::LogWarning("Submit banner events failed!");
        ApplicationStorageFactory::Instance().AdsBannerStorage.GiveBackBannerCounters(counters);
    };
    // A request can get through and still be refused in the answer, so this case gives the
    // counters back just like a failed request.
    auto check = [giveBack](const GeneralResponse& answer) {
        if (!answer.success)
            return giveBack();
        DebugLog::Log("Submit banner events successfully!");
    };
    DebugLog::Log("Events: {}", ToJson(request, 4));
    Post("/events", request, check, giveBack);
}

} // namespace rvx

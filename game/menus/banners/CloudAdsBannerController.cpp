/*
 * Waits until the configuration and the songs are ready, then gets one list of banners and hands
 * each place its share. The list comes from AdsBannerStorage while it is recent, otherwise from
 * the server, and both ways end in ShowBanners. That starts a separate routine for each place, so
 * one that waits for pictures or for a dialog to close doesn't hold up the others. The same
 * storage collects the counts of views, which are submitted before the list is fetched.
 */
#include "game/menus/banners/CloudAdsBannerController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/ui/Interface.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/SongDataLoaderController.h"
#include "game/online/AdsBannerApiService.h"

namespace rvx {

using namespace engine;

DESCRIBE(CloudAdsBannerController)
{
    FIELDS(fullScreenAdsBanner, homeAdsBanner, supportAdsBanner, forceUpdateBanner)
    RUNTIME(isStarted)
}

static AdsBannerStorage& Storage() { return ApplicationStorageFactory::Instance().AdsBannerStorage; }

/// Stores the list. If it has no date, adds the current one, because a list without a date never expires.
static void Keep(CloudAdsBannerCollection collection)
{
    if (collection.savedDate.empty())
        collection.savedDate = CloudAdsBannerCollection().savedDate;
    Storage().SaveBannerCache(ToJson(collection, 4));
}

// A missing RemoteConfig holds the start back, but a missing song loader doesn't. A skipped
// download counts as finished.
bool CloudAdsBannerController::IsTimeToStart()
{
    const Ref<SongDataLoaderController> songs = SongDataLoaderController::ins;
    return RemoteConfig::ins && RemoteConfig::ins->isLoad &&
           (!songs || songs->isDownloadedSongData || songs->isSkipDownload);
}

void CloudAdsBannerController::OnFrame()
{
    if (isStarted || !IsTimeToStart())
        return;
    // Set before the switches are tested, so a controller that is turned off or has no service
    // doesn't try again in later frames.
    isStarted = true;
    const bool isOn = GameConfig::USE_PELLAN_ADS_BANNER <= 0 && GameConfig::IS_SHOW_MY_ADS_POPUP >= 1 &&
                      GameConfig::IS_CALL_API_REQUEST >= 1;
    if (isOn && AdsBannerApiService::ins)
        Begin();
}

void CloudAdsBannerController::Begin()
{
    // Comes before ShowBanners, so the views recorded there wait for a later submission.
    SubmitCounters();
    const auto kept = FromJson<CloudAdsBannerCollection>(Storage().LoadBannerCache());
    // Two things can be empty here: the optional if the text can't be parsed, and the value inside
    // it.
    if (kept && *kept && !(*kept)->Expired()) {
        DebugLog::Log("LOAD BANNER FROM CACHE");
        return ShowBanners(**kept);
    }
    auto take = [self = Ref<CloudAdsBannerController>(this)](const CloudAdsBannerCollection& collection) {
        if (self)
            self->ShowBanners(collection);
        Keep(collection); // stored even if the player has left the screen
    };
    // After a failure the places get nothing, and as isStarted stays set, this controller doesn't
    // ask a second time.
    AdsBannerApiService::ins->GetAdsBanners(take, [] { DebugLog::LogWarning("Could not get banner"); });
}

void CloudAdsBannerController::SubmitCounters()
{
    if (!Storage().CanSubmitBannerEvents())
        return;
    AdsBannerEventRequest request;
    request.bannerCounters = Storage().TakeBannerCounters();
    LogInfo("SUBMIT BANNER EVENT {}", request.bannerCounters.size());
    // Returns before the date is saved, so a start with nothing to send doesn't use up the
    // submission of the day.
    if (request.bannerCounters.empty())
        return;
    Storage().SaveEventSubmissionDate();
    AdsBannerApiService::ins->SubmitBannerEvents(request);
}

void CloudAdsBannerController::ShowBanners(const CloudAdsBannerCollection& collection)
{
    DebugLog::Log("{}", ToJson(collection, 4));
    Start(this, OfferUpdate(GetBannersOfKind(collection, BannerKind::ForceUpdate)));
    if (!wasFullscreenShown)
        Start(this, ShowFullscreenBanner(GetBannersOfKind(collection, BannerKind::Fullscreen)));
    auto show = [&](const Slot& slot, BannerKind kind) {
        std::vector<CloudAdsBanner> banners = GetBannersOfKind(collection, kind);
        // Copied before the list is moved into the routine, because the id is still needed for the
        // view count below.
        CloudAdsBanner first = banners.empty() ? CloudAdsBanner() : banners.front();
        Start(this, Fill(slot, std::move(banners)));
        return first;
    };
    // An empty place is counted as a view of the banner "".
    Storage().RecordBannerViews(
        {show(homeAdsBanner, BannerKind::Home).Id, show(supportAdsBanner, BannerKind::Support).Id});
}

/// Shows the banners once the pictures of the first one are downloaded. If a download fails, the place stays hidden.
Routine CloudAdsBannerController::Fill(Slot slot, std::vector<CloudAdsBanner> banners)
{
    if (!slot || banners.empty())
        co_return;
    auto areHere = std::make_shared<bool>(false);
    co_await ImageLoader::FetchAhead(slot->PicturesOf(banners.front()), areHere);
    if (*areHere)
        slot->Show(std::move(banners));
}

/// Waits until no dialog is open. If the list arrives late, the player may be typing a name in one.
static Routine UntilNoWindowIsOpen()
{
    while (Interface::Get().HasCover())
        co_await NextFrame();
}

// The list is taken by value, as in the other routines here: the routine may go on after
// ShowBanners has returned and its temporary lists are gone.
Routine CloudAdsBannerController::OfferUpdate(std::vector<CloudAdsBanner> banners)
{
    std::erase_if(banners, [](const CloudAdsBanner& banner) { return !banner.NeedsUpdate(); });
    if (!forceUpdateBanner || banners.empty())
        co_return;
    co_await UntilNoWindowIsOpen();
    Storage().RecordBannerViews({banners.front().Id});
    forceUpdateBanner->Show(std::move(banners));
}

Routine CloudAdsBannerController::ShowFullscreenBanner(std::vector<CloudAdsBanner> banners)
{
    // Starts as true, unlike in Fill. Without a place or a banner the download is skipped, and the
    // routine still goes on to record a view of "".
    auto areHere = std::make_shared<bool>(true);
    if (fullScreenAdsBanner && !banners.empty())
        co_await ImageLoader::FetchAhead(fullScreenAdsBanner->PicturesOf(banners.front()), areHere);
    // Leaves wasFullscreenShown unset, so a later visit to the screen can try again.
    if (!*areHere)
        co_return;
    co_await UntilNoWindowIsOpen();
    wasFullscreenShown = true;
    Storage().RecordBannerViews({banners.empty() ? "" : banners.front().Id});
    if (fullScreenAdsBanner && GameConfig::CLOUD_ADS_BANNER_FULL_ENABLE > 0)
        fullScreenAdsBanner->Show(std::move(banners));
}

} // namespace rvx

#include "game/menus/banners/BannerAds.h"

#include "engine/app/Device.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/input/Links.h"
#include "engine/net/Http.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "engine/ui/Interface.h"
#include "game/ads/AdsManager.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/CommonUtils.h"
#include "game/core/RoutineHosts.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/Weeks.h"
#include "game/online/GSHelper.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE(BannerAds)
{
    BASES(IPromotionBanner)
    FIELDS(gShow, id, image, imageBg, text, isLoadFromServer)
    RUNTIME(isDataSet, url)
    CALLABLE(OnClick, Close)
}
DESCRIBE(WeekBannerAds) { BASES(BannerAds) }

namespace {

constexpr const char* HomeFullscreen = "home-fullscreen";
constexpr const char* AnyGame = "Android";

std::string OwnGameId() { return std::string(Device::ApplicationId) + "." + AnyGame; }

/// The answer of the time server.
struct TimeData {
    void Describe(Describer&);
    int year = 0, month = 0, day = 0;
};
DESCRIBE(TimeData) { FIELDS(year, month, day) }

} // namespace

// The list

void BannerAds::OnFrame()
{
    if (!isFetchStarted && isLoadFromServer)
        FetchBannerList();
    if (!isDataSet && listBanner && IsFree())
        Select();
    // Also hides advertisements that are loaded while the full-screen banner is open. Close shows them again.
    if (id == HomeFullscreen && gShow->IsActive() && AdsManager::ins && AdsManager::ins->IsBannerDisplayed())
        AdsManager::ins->hideBannerView(true);
}

/// Returns false if this is the full-screen banner and a dialog is open.
bool BannerAds::IsFree() const { return id != HomeFullscreen || !Interface::Get().HasCover(); }

void BannerAds::FetchBannerList()
{
    if (GameConfig::USE_PELLAN_ADS_BANNER == 0 || GameConfig::IS_SHOW_MY_ADS_POPUP < 1 || !RemoteConfig::ins ||
        !RemoteConfig::ins->isLoad)
        return;
    isFetchStarted = true;
    auto take = [](std::optional<BannerDataList> answer) {
        if (answer)
            listBanner = std::move(answer->list);
    };
    if (GameConfig::IS_GET_BANNER_FROM_OSTRA < 1 || GameConfig::IS_CALL_API_REQUEST < 1)
        return GSHelper::Instance().RQGetAdsData(OwnGameId(), id, take);
    const std::string configured = RemoteConfig::GetRemoteConfigsValueAsString("banner", "{}");
    DebugLog::Log("{}", configured);
    if (Result<std::optional<BannerDataList>> list = FromJson<BannerDataList>(configured))
        take(std::move(*list));
    else
        LogWarning("The configured banners can't be read: {}", list.Message());
}

/// Collects the entries for weeks that the game doesn't have. If several entries name the same week, takes the first.
void BannerAds::FindWeekBanners()
{
    const std::vector<std::string> ownWeeks = Weeks::ins->GetListWeekName();
    listWeekBanner.clear();
    for (const BannerData& entry : *listBanner) {
        const bool isNew = std::ranges::find(listWeekBanner, entry.week, &BannerData::week) == listWeekBanner.end();
        const bool isForUs = ToLower(entry.gameId).find("android") != std::string::npos;
        if (!entry.week.empty() && isForUs && isNew && std::ranges::count(ownWeeks, entry.week) == 0)
            listWeekBanner.push_back(entry);
    }
}

// Choosing and showing an entry

const BannerData* BannerAds::Choose() const
{
    const std::string place = ToLower(id);
    const std::function<bool(const BannerData&)> wishes[] = {
        [this](const BannerData& entry) { return entry.gameId == OwnGameId() && entry.adsId == id; },
        [&](const BannerData& entry) { return "result-" + ToLower(entry.week) == place; },
        [this](const BannerData& entry) { return entry.gameId == AnyGame && entry.adsId == id; },
    };
    for (const auto& isMeant : wishes)
        if (auto found = std::ranges::find_if(*listBanner, isMeant); found != listBanner->end())
            return &*found;
    return nullptr;
}

void BannerAds::Select()
{
    isDataSet = true;
    FindWeekBanners();
    const BannerData* entry = Choose();
    if (!entry)
        return gShow->SetActive(false);
    if (id != HomeFullscreen || !std::exchange(isHomeFullscreenShown, true))
        Start(this, Open(*entry));
}

static std::string CopyOf(const std::string& url)
{
    return CommonUtils::UrlToCachePath(url, ImageLoader::BannerFolder);
}

/// Shows the entry once all its pictures are downloaded and no dialog is in the way. Shows nothing if a download fails.
Routine BannerAds::Open(BannerData entry)
{
    auto areHere = std::make_shared<bool>(false);
    co_await ImageLoader::FetchAhead(
        {{image ? entry.imageUrl : "", CopyOf(entry.imageUrl)}, {imageBg ? entry.bgUrl : "", CopyOf(entry.bgUrl)}},
        areHere);
    if (!*areHere)
        co_return;
    co_await Until([this] { return IsFree(); });
    gShow->SetActive(true);
    SetData(entry);
}

void BannerAds::SetData(const BannerData& entry)
{
    isDataSet = true;
    url = entry.url;
    if (image)
        image->LoadFromUrl(entry.imageUrl, CopyOf(entry.imageUrl));
    if (imageBg)
        imageBg->LoadFromUrl(entry.bgUrl, CopyOf(entry.bgUrl));
    if (text)
        text->SetText(entry.text);
}

void BannerAds::Close()
{
    gShow->SetActive(false);
    if (isDataSet && id == HomeFullscreen && AdsManager::ins)
        AdsManager::ins->showBannerView(false);
}

std::string WeekBannerAds::Show(int index)
{
    const bool isThere = index >= 0 && index < Count();
    gShow->SetActive(isThere);
    if (!isThere)
        return "";
    const BannerData& entry = listWeekBanner[size_t(index)];
    SetData(entry);
    return entry.week;
}

// Clicks

void BannerAds::OnClick()
{
    OpenLink(url);
    AnalyticsHub::Instance().BannerAdsEvents->OnBannerClick(id);
    if (GameConfig::IS_CALL_API_REQUEST >= 1)
        RoutineRunner::Run(SendClickCount(id));
}

/// Counts a click at the counter server, which has a key for each place and day. The date comes from a time server,
/// because players can change their own clock. If the time server can't be reached, the local date is used.
Routine BannerAds::SendClickCount(std::string eventName)
{
    const std::string clock = RemoteConfig::GetRemoteConfigsValueAsString("CLOCKURL", "");
    const std::string counter = RemoteConfig::GetRemoteConfigsValueAsString("COUNTERURL", "");
    if (counter.empty())
        co_return;
    const HttpCallRef asked = SendHttp({.url = clock + "/api/Time/current/zone?timeZone=Europe/Amsterdam"});
    co_await asked;
    const DateTime::Parts own = LocalNow().Split();
    std::optional<TimeData> date = TimeData{own.year, own.month, own.day};
    if (asked->Result() == HttpResult::Success) {
        Result<std::optional<TimeData>> told = FromJson<TimeData>(asked->Text());
        date = told ? std::move(*told) : std::nullopt;
    }
    if (!date || date->year == 0)
        co_return;
    const HttpCallRef hit = SendHttp({.url = fmt::format("{}/hit/lumora/{}-{}-{}-{}", counter, EscapeUri(eventName),
                                                         date->year, date->month, date->day)});
    co_await hit;
}

} // namespace rvx

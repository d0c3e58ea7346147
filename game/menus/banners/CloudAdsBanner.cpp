/*
 * Turns raw entries of a banner list into CloudAdsBanner records and answers the questions that
 * the screens ask about them. ToBanner derives the kind from the entry's text id, and
 * GetBannersOfKind runs a whole collection through it and sorts the matches. Whether a banner was
 * clicked isn't part of the record: IsNotClicked looks it up by Id in the shared AdsBannerStorage,
 * so a list keeps the order from the moment it was built.
 */
#include "game/menus/banners/CloudAdsBanner.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/object/Type.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/online/AdsBannerApiService.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

static BannerKind KindOf(std::string_view adsId)
{
    static constexpr std::pair<std::string_view, BannerKind> Kinds[] = {
        {"home-banner", BannerKind::Home}, {"home-fullscreen", BannerKind::Fullscreen},
        {"support", BannerKind::Support},  {"force-update", BannerKind::ForceUpdate},
        {"local", BannerKind::Local},
    };
    const auto* found = std::ranges::find(Kinds, adsId, &std::pair<std::string_view, BannerKind>::first);
    return found == std::end(Kinds) ? BannerKind::None : found->second;
}

// A number that the enum doesn't know becomes its decimal text, so 99 without an entry gives "99",
// never an empty name.
static std::string ScreenOf(const RawCloudAdsBanner& raw, BannerKind kind)
{
    if (kind == BannerKind::Local && !raw.screenName.empty())
        return raw.screenName;
    const EnumInfo::Entry* entry = EnumOf<ModeSelectController::ModeSelectSubScreen>().Find(raw.screenType);
    return entry ? std::string(entry->name) : std::to_string(raw.screenType);
}

CloudAdsBanner ToBanner(const RawCloudAdsBanner& raw)
{
    const BannerKind kind = KindOf(raw.adsId);
    if (kind == BannerKind::None)
        return {};
    CloudAdsBanner banner{.kind = kind,
                          .Id = raw.id,
                          .AdsId = raw.adsId,
                          .Content = Unescape(raw.text),
                          .Description = raw.description,
                          .GameUrl = raw.url,
                          .BackgroundUrl = raw.bgUrl,
                          .IconUrl = raw.imageUrl,
                          .screenType = ScreenOf(raw, kind),
                          .screenId = raw.screenId};
    if (kind == BannerKind::ForceUpdate) {
        banner.TargetGameVersion = raw.gameVersion;
        banner.TargetPackageId = raw.gamePackageIds.empty() ? "" : raw.gamePackageIds.front();
    }
    return banner;
}

std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection& collection, BannerKind kind)
{
    std::vector<CloudAdsBanner> found;
    for (const RawCloudAdsBanner& raw : collection.banners)
        if (CloudAdsBanner banner = ToBanner(raw); banner.kind == kind)
            found.push_back(std::move(banner));
    // Stable, so the order of the collection survives within both groups: if A was clicked and B
    // and C weren't, A B C becomes B C A.
    std::ranges::stable_partition(found, &CloudAdsBanner::IsNotClicked);
    return found;
}

std::string CloudAdsBanner::GamePackageId() const
{
    const std::optional<Uri> address = Uri::Parse(GameUrl);
    if (!address && !GameUrl.empty())
        LogError("The URL of a banner is invalid: \"{}\"", GameUrl);
    std::vector<std::string> ids;
    // Splits before unescaping, so an escaped "&" inside a value doesn't cut it in two. The query
    // "id=a.b&hl=en" gives "a.b"; two ids are joined as "a.b,c.d".
    for (const std::string& piece : Split(address ? address->query.value_or("") : "", "&"))
        if (piece.starts_with("id="))
            ids.push_back(UnescapeUri(piece.substr(3)));
    return fmt::to_string(fmt::join(ids, ","));
}

bool CloudAdsBanner::IsThisApp() const { return GamePackageId() == Device::ApplicationId; }

bool CloudAdsBanner::IsNotClicked() const
{
    return !ApplicationStorageFactory::Instance().AdsBannerStorage.IsBannerClicked(Id);
}

// Versions are only compared for equality, so any difference counts, even if the running version
// is the higher one.
bool CloudAdsBanner::NeedsUpdate() const
{
    return TargetPackageId == Device::ApplicationId && TargetGameVersion != GameConfig::GAME_VERSION_STR;
}

void CloudAdsBanner::OnClick() const
{
    // A click on an update doesn't reach MarkBannerClicked here, so it has no effect on the order
    // in GetBannersOfKind.
    if (kind != BannerKind::ForceUpdate)
        return ApplicationStorageFactory::Instance().AdsBannerStorage.MarkBannerClicked(Id);
    OnAdsBannerClickedRequest request;
    request.bannerId = Id;
    if (AdsBannerApiService::ins)
        AdsBannerApiService::ins->OnAdsBannerClicked(request);
}

} // namespace rvx

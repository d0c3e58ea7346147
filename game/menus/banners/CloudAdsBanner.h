/// A banner from the banner server or the song catalog, converted to what the screens show.
#pragma once

#include "game/content/songs/CloudAdsBannerCollection.h"

#include <string>
#include <vector>

namespace rvx {

enum class BannerKind { None, Home, Fullscreen, Support, ForceUpdate, Local };

struct CloudAdsBanner {
    BannerKind kind = BannerKind::None;
    std::string Id, AdsId;
    std::string Content, Description;
    std::string GameUrl, BackgroundUrl, IconUrl;
    /// A panel of the mode selection, and the mod, week, event or singer that it shows.
    std::string screenType, screenId;
    std::string TargetPackageId, TargetGameVersion; ///< the program and the version that an update is for

    /// Returns the id of the game in the store address that the banner leads to, or "" if there is none.
    std::string GamePackageId() const;
    bool IsThisApp() const;
    bool IsNotClicked() const;
    bool NeedsUpdate() const;
    /// Counts a click: for updates at the server at once, for other banners in the stored counters.
    void OnClick() const;
};

CloudAdsBanner ToBanner(const RawCloudAdsBanner& raw);
/// Returns the banners of this kind. Those that were never clicked come first.
std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection& collection, BannerKind kind);

} // namespace rvx

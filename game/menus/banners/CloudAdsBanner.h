/// One banner, ready to be shown.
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
    std::string screenType, screenId; ///< a panel of the mode selection, and the mod, week or event that it shows
    std::string TargetPackageId, TargetGameVersion; ///< whom an update is for

    /// The game that the address leads to, "" for none.
    std::string GamePackageId() const;
    bool IsThisApp() const;
    bool IsNotClicked() const;
    bool NeedsUpdate() const;
    /// Counts a press, here or at the server.
    void OnClick() const;
};

CloudAdsBanner ToBanner(const RawCloudAdsBanner& raw);
/// Those that were never pressed first.
std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection& collection, BannerKind kind);

} // namespace rvx

/// The banners of our own games and songs as their server sends them, and as they are kept until they are too old.
#pragma once

#include "game/content/songs/RawCloudAdsBanner.h"

#include <string>
#include <vector>

namespace rvx {

struct CloudAdsBannerCollection {
    CloudAdsBannerCollection();
    void Describe(engine::Describer&);

    std::vector<RawCloudAdsBanner> banners;
    std::vector<std::string> bannerOrders; ///< for the server: the order is that of `banners`
    std::string savedDate;                 ///< local time

    bool Expired() const;
};

} // namespace rvx

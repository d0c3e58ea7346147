/// The banners of our own games and songs. They are downloaded from a server and stored until they expire.
#pragma once

#include "game/content/songs/RawCloudAdsBanner.h"

#include <string>
#include <vector>

namespace rvx {

struct CloudAdsBannerCollection {
    CloudAdsBannerCollection();
    void Describe(engine::Describer&);

    std::vector<RawCloudAdsBanner> banners;
    std::vector<std::string> bannerOrders; ///< not used: the order is that of `banners`
    std::string savedDate;                 ///< local time

    bool Expired() const;
};

} // namespace rvx

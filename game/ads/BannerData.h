/// A banner for our own content. Each place in the game selects the banners that are meant for it.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct BannerData {
    void Describe(engine::Describer&);

    std::string gameId; ///< the game and the platform that it is for
    std::string adsId;  ///< the place that shows it
    std::string url;    ///< opened by a tap
    std::string imageUrl, bgUrl;
    std::string text;
    std::string week; ///< a week's name
};

struct BannerDataList {
    void Describe(engine::Describer&);

    std::vector<BannerData> list;
};

} // namespace rvx

/// A banner of our own games. Servers send such banners, and the song catalogue contains a list of built-in ones.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct RawCloudAdsBanner {
    void Describe(engine::Describer&);

    std::string id;
    std::string adsId; ///< its kind: home-banner, home-fullscreen, support, force-update or local
    std::string text;
    std::string url;
    std::string bgUrl;
    std::string imageUrl;
    std::vector<std::string> gamePackageIds;
    std::string gameVersion;
    std::string screenId; ///< the mod, week, event or singer that it opens
    std::string screenName;
    int screenType = 0;
    std::string description;
};

} // namespace rvx

/// A banner of our own games as servers send it and as lists of built-in ones hold it.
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

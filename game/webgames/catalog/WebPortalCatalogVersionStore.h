/// Stores the version of the list of games with which each portal was last opened.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct WebPortalCatalogVersionEntry {
    void Describe(engine::Describer&);

    std::string url; ///< normalized
    int64_t catalogVersion = 0;
};

struct WebPortalCatalogVersionStore {
    static int64_t GetCatalogVersion(const std::string& portalUrl); ///< 0 if it was never opened
    static void SetCatalogVersion(const std::string& portalUrl, int64_t version);
};

} // namespace rvx

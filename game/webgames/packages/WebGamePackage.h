/// What an offline copy of a web game consists of: as its server lists it, and as it lies on this device.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct WebGamePackageFile {
    void Describe(engine::Describer&);

    std::string path; ///< in the package
    std::string url;  ///< where it is fetched, seen from the game's address; empty: at its path
    int64_t sizeBytes = 0;
    std::string sha256; ///< both are checked when they are given
};

struct WebGamePackageManifest {
    void Describe(engine::Describer&);

    std::string gameId;
    std::string entry = "/index.html"; ///< the page to open
    std::vector<WebGamePackageFile> files;
};

/// Stored with the files when all of them are there.
struct WebGameInstalledPackageMetadata {
    void Describe(engine::Describer&);

    std::string gameId, cacheKey;
    int64_t webVersion = 0;
    std::string entryPath; ///< begins with "/"
    int64_t estimatedSizeBytes = 0;
};

/// With "/" in front and between. "" stays empty.
std::string NormalizePackagePath(std::string_view path);

} // namespace rvx

/// The parts of a web game's offline copy: the list of files from the server, and the record of an installed version.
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
    std::string url;  ///< relative to the game's address; if empty, `path` is used
    int64_t sizeBytes = 0;
    std::string sha256; ///< size and checksum are only checked if they are given
};

struct WebGamePackageManifest {
    void Describe(engine::Describer&);

    std::string gameId;
    std::string entry = "/index.html"; ///< the page to open
    std::vector<WebGamePackageFile> files;
};

/// The record of an installed version. Stored with the files once all of them are there.
struct WebGameInstalledPackageMetadata {
    void Describe(engine::Describer&);

    std::string gameId, cacheKey;
    int64_t webVersion = 0;
    std::string entryPath; ///< begins with "/"
    int64_t estimatedSizeBytes = 0;
};

/// Returns the path with "/" at its start and between its parts. An empty path stays empty.
std::string NormalizePackagePath(std::string_view path);

} // namespace rvx

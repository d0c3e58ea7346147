/// Bundles as files: a zip archive with a manifest, `bundle.json`, that names the bundle and lists its files in order.
///
///     {"format": 1, "name": "my-song", "files": ["maps/my-song.template", "art/lamp.png"]}
#pragma once

#include "engine/scene/Package.h"

#include <functional>

namespace engine {

constexpr const char* ManifestName = "bundle.json";

/// What an archive from outside may hold at most.
struct ArchiveLimits {
    size_t files = 5'000;
    int64_t fileBytes = 128 << 20; ///< unpacked
    int64_t allBytes = 256 << 20;  ///< also of the archive itself
    size_t depth = 8;
    size_t pathLength = 200;
};

struct Archive {
    std::string name;
    std::vector<std::string> names; ///< in the order of the manifest, with extensions
    /// Finds a file by its last name alone, too.
    std::unique_ptr<PackageFiles> files;
};

/// On any thread. Reads all of it once: what is damaged or breaks a limit is refused as a whole.
Result<Archive> OpenArchive(const std::string& path, const std::function<void(float)>& onProgress = {});

/// Packs what lies below the folder. The same limits hold.
Outcome WriteArchive(const std::string& folder, const std::string& name, const std::string& path);

} // namespace engine

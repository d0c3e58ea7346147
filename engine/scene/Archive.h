/// Reads and writes bundle files: zip archives with a manifest, `bundle.json`, which contains the name of the bundle
/// and the ordered list of its files.
///
///     {"format": 1, "name": "my-song", "files": ["maps/my-song.template", "art/lamp.png"]}
#pragma once

#include "engine/scene/Package.h"

#include <functional>

namespace engine {

constexpr const char* ManifestName = "bundle.json";

/// The largest archive that can be opened or written.
struct ArchiveLimits {
    size_t files = 5'000;
    int64_t fileBytes = 128 << 20; ///< of each file, unpacked
    int64_t allBytes = 256 << 20;  ///< of all files, unpacked; also of the archive itself
    size_t depth = 8;
    size_t pathLength = 200;
};

struct Archive {
    std::string name;
    std::vector<std::string> names; ///< in the order of the manifest, with extensions
    /// Also finds a file by its name without the folder.
    std::unique_ptr<PackageFiles> files;
};

/// Opens an archive and reads all files of its manifest once to check them. Fails if one is damaged or exceeds a limit.
/// May be called from any thread.
Result<Archive> OpenArchive(const std::string& path, const std::function<void(float)>& onProgress = {});

/// Packs the files below the folder into an archive at `path`. The same limits apply.
Outcome WriteArchive(const std::string& folder, const std::string& name, const std::string& path);

} // namespace engine

/// Loads downloaded files by their address. Each address has one file on this device (CachedFilePath.h), and the time
/// of its download is stored.
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"

#include <functional>
#include <string>

namespace rvx {

/// The last item of a successful load.
struct AssetBundleHandle {
    engine::BundleRef AssetBundle; ///< expired if the file isn't a bundle
};

struct CachedFileLoader {
    // The last item of these routines is an AssetBundleHandle or a DownloadErrorMessage.
    /// Asks the server if the copy is missing or too old. If the server doesn't answer, uses the old copy. With
    /// `isAwaited`, it is used after a few seconds.
    static engine::Routine DownloadAssetBundle(std::string fileUrl, int numCachedHours, bool isAwaited);
    static engine::Routine LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours);
    static bool HasValidCache(const std::string& fileUrl, int numCachedHours);

    // Load a text in JSON. Copies expire after the same time as song catalogues. If there is no text, `take` isn't
    // called.
    static engine::Routine DownloadText(std::string fileUrl, std::function<void(std::string)> take);
    /// Loads the text only from the copy, however old it is.
    static engine::Routine LoadCachedText(std::string fileUrl, std::function<void(std::string)> take);

    /// Copies a delivered file to a place where it can be changed. Does nothing if the target exists.
    static engine::Routine CopyStreamingAssetToFile(std::string streamingPath, std::string filePath);
};

} // namespace rvx

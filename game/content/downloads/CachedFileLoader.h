/// Downloads by their address: each lies in one file on this device (CachedFilePath.h), with the time of its download.
#pragma once

#include "engine/object/Routine.h"
#include "engine/scene/Bundles.h"

#include <functional>
#include <string>

namespace rvx {

/// The last item of a load that succeeded.
struct AssetBundleHandle {
    engine::BundleRef AssetBundle; ///< expired: the file is no bundle
};

struct CachedFileLoader {
    // The last item is an AssetBundleHandle or a DownloadErrorMessage.
    /// Asks the server when the copy is missing or too old. Without an answer the old one does, soon if it is awaited.
    static engine::Routine DownloadAssetBundle(std::string fileUrl, int numCachedHours, bool isAwaited);
    static engine::Routine LoadCachedAssetBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours);
    static bool HasValidCache(const std::string& fileUrl, int numCachedHours);

    // A list in JSON, kept for as long as song lists are. Without one `take` isn't called.
    static engine::Routine DownloadText(std::string fileUrl, std::function<void(std::string)> take);
    static engine::Routine LoadCachedText(std::string fileUrl, std::function<void(std::string)> take); ///< however old

    /// A delivered file to where it can be changed. One that is there stays.
    static engine::Routine CopyStreamingAssetToFile(std::string streamingPath, std::string filePath);
};

} // namespace rvx

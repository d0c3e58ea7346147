#include "game/content/loading/AssetBundleDownloadResource.h"

#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

AssetBundleDownloadResource::AssetBundleDownloadResource(std::string url, std::string assetName,
                                                         bool ignoreCacheExpired, bool needDownloadBeforeLoad)
    : AssetBundleDownloadResource(std::move(url), std::move(assetName), ignoreCacheExpired, needDownloadBeforeLoad,
                                  GameConfig::NUM_HOUR_EXPIRE_SONGDATA)
{}

AssetBundleDownloadResource::AssetBundleDownloadResource(std::string url, std::string assetName,
                                                         bool ignoreCacheExpired, bool needDownloadBeforeLoad,
                                                         int numCachedHours)
    : url(std::move(url)), assetName(std::move(assetName)), ignoreCacheExpired(ignoreCacheExpired),
      needDownloadBeforeLoad(needDownloadBeforeLoad), numCachedHours(numCachedHours)
{}

Routine AssetBundleDownloadResource::LoadAs(const ClassInfo*, Succeeded, Failed onFailed)
{
    DebugLog::Log("START LOAD BUNDLE FROM URL: {}, {} ignoreCacheExpired: {} needDownloadBeforeLoad: {} "
                  "numCachedHours: {}",
                  url, assetName, ignoreCacheExpired ? "True" : "False", needDownloadBeforeLoad ? "True" : "False",
                  numCachedHours);
    DebugLog::Log("Couldn't load pack {} : {} from {}", assetName, url, needDownloadBeforeLoad ? "server" : "cache");
    if (onFailed)
        onFailed();
    co_yield LoadYieldMarker();
}

} // namespace rvx

/*
 * Turns a request for a list into a load of an AssetBundleDownloadResource, and answers whether a
 * list's copy is still new enough.
 */
#include "game/content/loading/CloudAssetFetcher.h"

#include "game/content/CachedFilePath.h"
#include "game/content/loading/AssetBundleDownloadResource.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

bool CloudAssetFetcher::HasNewCopy(const std::string& url)
{
    return !url.empty() && AssetBundleDownloadResource(url, "", false, true).IsCached();
}

Routine CloudAssetFetcher::Fetch(std::string url, std::string assetName, const ClassInfo* type, bool isDownload,
                                 Succeeded onSuccess, Failed onFailed)
{
    if (url.empty())
        co_return;
    if (isDownload)
        DebugLog::Log("START DOWNLOAD COLLECTION FROM SERVER: {}", url);
    // `isDownload` sets both flags in opposite ways: false means a cached copy of any age, true
    // means the server may be asked. The resource lives in this routine, because LoadAs uses its
    // members until it ends.
    AssetBundleDownloadResource bundle(url, assetName, !isDownload, isDownload);
    Routine load = bundle.LoadAs(type, onSuccess, onFailed);
    co_await std::move(load);
}

void CloudAssetFetcher::DeleteCachedAsset(ICloudAssetResource& resource)
{
    DeleteDownloadedFile(resource.CloudAssetUrl());
}

} // namespace rvx

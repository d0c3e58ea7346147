/*
 * Downloads the content of an element and reports the course through events. Download() announces
 * the start and runs a routine that steps the load itself, turns its result items into OnFailed or
 * OnDownloaded, and passes the other items on as waits. Subclasses can override these two methods
 * to use the loaded object.
 */
#include "game/content/downloads/DownloadAsset.h"

#include "engine/object/Describe.h"
#include "game/content/loading/AssetBundleDownloadResource.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(DownloadAsset)
{
    FIELDS(isDownloaded, url, id, onDownloaded, onFailed, onStartDownload, isShowFullLoading)
    CALLABLE(Download)
}

void DownloadAsset::Download()
{
    onStartDownload();
    Start(this, DownloadRoutine());
}

void DownloadAsset::OnFailed()
{
    isDownloaded = false;
    onFailed();
}

void DownloadAsset::OnDownloaded(Ref<Object>)
{
    isDownloaded = true;
    onDownloaded();
}

/// Closes the loading screen if the player leaves during the download.
void DownloadAsset::OnDisabled() { ShowLoading(false); }

void DownloadAsset::ShowLoading(bool isShown)
{
    // Acts only on a change. So the end of the routine and OnDisabled can both call this, and the
    // screen is closed once, and only if this object has opened it.
    if (std::exchange(isLoadingShown, isShown) == isShown)
        return;
    if (!isShown)
        return SceneLoading::Instance()->EndLoading();
    SceneLoading::Instance()->StartLoading();
    SceneLoading::Instance()->ShowCustomLoadingText(Translated("Downloading data") + " : " + id);
}

Routine DownloadAsset::DownloadRoutine()
{
    AssetBundleDownloadResource resource(url, id, false, true, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA);
    ShowLoading(isShowFullLoading);
    Routine load = resource.LoadObject();
    // Stepped by hand instead of awaited, because the result items must be caught here and not
    // yielded further.
    while (load.Step()) {
        const Item item = load.Current();
        if (item.As<LoadYieldMarker>())
            OnFailed();
        else if (const LoadedAssetResult* result = item.As<LoadedAssetResult>())
            OnDownloaded(result->Value);
        else
            co_yield item;
    }
    ShowLoading(false);
}

} // namespace rvx

/*
 * Decides once per start whether the two song catalogues, main and promoted, still wait for a
 * download. OnFrame does nothing until the remote configuration has loaded. Then it marks a
 * catalogue as done if it has no address or is switched off, and reports the others as failed.
 * Either way both flags are set after one pass, and later frames return at once.
 */
#include "game/content/songs/SongDataLoaderController.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(SongDataLoaderController)
{
    FIELDS(defaultSongData, defaultSongDataAds, isSkipDownload, onDownloadedSongData)
    RUNTIME(isStartDownloadSongData, isDownloadedSongData, isStartDownloadSongDataAds, isDownloadedSongDataAds,
            isStartDownloadListSongsHtml5, isDownloadedListSongsHtml5)
}

void SongDataLoaderController::OnCreated()
{
    // A second instance destroys its own object and leaves the first one registered.
    if (ins)
        return Destroy(&GetObject());
    ins = this;
    KeepAcrossScenes(&GetObject());
}

static std::string MainUrl(const AssetRef<SongData>& list) { return list ? list->CloudSongDataUrl() : ""; }
static std::string AdsUrl(const AssetRef<SongData>& list) { return list ? list->CloudSongDataAdsUrl() : ""; }

void SongDataLoaderController::OnFrame()
{
    // The HTML5 flag is not part of this condition, so it doesn't keep the check running.
    if ((isDownloadedSongData && isDownloadedSongDataAds) || !RemoteConfig::ins || !RemoteConfig::ins->isLoad)
        return;
    if (GameConfig::IS_CALL_API_REQUEST < 1) {
        isDownloadedSongData = isDownloadedSongDataAds = true;
        return;
    }
    // Setting the flag here skips the failure below, so a catalogue that isn't wanted logs no
    // error.
    if (MainUrl(defaultSongData).empty() || GameConfig::ENABLE_TO_LOAD_SONG_DATA < 1)
        isDownloadedSongData = true;
    if (AdsUrl(defaultSongDataAds).empty() || GameConfig::ENABLE_TO_LOAD_SONG_DATA_ADS < 1)
        isDownloadedSongDataAds = true;
    if (GameConfig::HTML5_GAME_URL.empty())
        isDownloadedListSongsHtml5 = true;

    // Nothing here fetches bundles yet, so the built-in lists stay in use.
    if (!isDownloadedSongData)
        FailSongData();
    if (!isDownloadedSongDataAds)
        FailSongDataAds();
}

void SongDataLoaderController::FailSongData()
{
    // With the flag set, the error is logged once and not at each frame.
    isDownloadedSongData = true;
    LogError("Load song data failed: {}", MainUrl(defaultSongData));
}

void SongDataLoaderController::FailSongDataAds()
{
    isDownloadedSongDataAds = true;
    LogError("Load song data ads failed: {}", AdsUrl(defaultSongDataAds));
}

} // namespace rvx

/*
 * Loads newer song lists, web games and looks once the remote configuration has arrived. OnFrame
 * starts each load once and sets the flags for which the screens wait. A song list passes through
 * DownloadList, which picks the stored copy or a fresh download, then through OpenList, which
 * opens the bundle and puts the file in its place, and ends in a `take` callback that hands it to
 * SongCatalog. The advertised songs follow only after the main list is finished, whether it
 * succeeded or not.
 */
#include "game/levels/SongDataLoaderController.h"

#include "engine/app/RemoteValues.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/content/downloads/AssetBundleCenter.h"
#include "game/content/downloads/CachedFileLoader.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/ui/loading/SceneLoading.h"

#include <fmt/format.h>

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
    // The object survives scene changes, so a scene that is loaded again brings a second one. That
    // one removes itself before it can replace `ins`.
    if (ins)
        return Destroy(&GetObject());
    ins = this;
    KeepAcrossScenes(&GetObject());
}

// A missing list gives an empty URL, which OnFrame treats as nothing to download. A URL that isn't
// empty therefore proves that the list exists, and the loading methods rely on this when they
// dereference it.
static std::string MainUrl(const AssetRef<SongData>& list) { return list ? list->CloudSongDataUrl() : ""; }
static std::string AdsUrl(const AssetRef<SongData>& list) { return list ? list->CloudSongDataAdsUrl() : ""; }

namespace {

/// Loads a list of singers or looks from the disk, and downloads a newer one.
struct Collection {
    // These are functions that return a routine, not routines, so UpdateCollections decides when
    // each one is created.
    Routine (*loadKept)();
    Routine (*download)();
};

template<class Selected>
constexpr Collection Looks{[] { return Selected::Instance().LoadCollectionCor(); },
                           [] { return Selected::Instance().DownloadCollectionCor(); }};

constexpr Collection Collections[] = {
    {[] { return SelectedCharacterResource::Instance().LoadResourceManagerCor(); },
     [] { return SelectedCharacterResource::Instance().DownloadResourceManagerCor(); }},
    {[] { return SelectedCharacterResource::Instance().LoadCustomCharacterCor(); },
     [] { return SelectedCharacterResource::Instance().DownloadCustomCharacterCor(); }},
    Looks<SelectedHealthBarResource>,
    Looks<SelectedNoteResource>,
    Looks<SelectedTouchEffectResource>,
    Looks<SelectedComboTextResource>,
    Looks<SelectedComboTextEachTurnResource>,
    Looks<SelectedCountDownStartGameResource>,
};

/// Loads the stored lists first, so that everything that the player bought is available at once. Then downloads newer
/// lists in parallel, so that a slow server delays only its own list.
Routine UpdateCollections(Ref<SongDataLoaderController> host)
{
    for (const Collection& collection : Collections)
        co_await collection.loadKept();
    for (const Collection& collection : Collections)
        Start(host, collection.download());
}

} // namespace

void SongDataLoaderController::OnFrame()
{
    // The URLs and switches below come from the configuration, so nothing starts before it is
    // loaded. After both song lists are finished, the rest of this method no longer runs.
    if ((isDownloadedSongData && isDownloadedSongDataAds) || !RemoteConfig::ins || !RemoteConfig::ins->isLoad)
        return;
    // With requests disabled, both lists count as finished at once, so that no screen waits for
    // them. Web games and collections aren't requested either.
    if (GameConfig::IS_CALL_API_REQUEST < 1) {
        isDownloadedSongData = isDownloadedSongDataAds = true;
        return;
    }
    if (MainUrl(defaultSongData).empty() || GameConfig::ENABLE_TO_LOAD_SONG_DATA < 1)
        isDownloadedSongData = true;
    else if (!std::exchange(isStartDownloadSongData, true))
        LoadSongData();
    if (AdsUrl(defaultSongDataAds).empty() || GameConfig::ENABLE_TO_LOAD_SONG_DATA_ADS < 1)
        isDownloadedSongDataAds = true;
    else if (isDownloadedSongData && !std::exchange(isStartDownloadSongDataAds, true))
        LoadSongDataAds();
    if (GameConfig::HTML5_GAME_URL.empty())
        isDownloadedListSongsHtml5 = true;
    else if (!std::exchange(isStartDownloadListSongsHtml5, true))
        Start(this, CachedFileLoader::DownloadText(GameConfig::HTML5_GAME_URL, [](const std::string& games) {
                  SongCatalog::ins->MakeListSongHtml5FromText(games);
              }));
    if (!std::exchange(isStartDownloadCollections, true))
        Start(this, UpdateCollections(this));
}

/// Returns true if the stored list can be used without a download. While the configuration server doesn't answer, this
/// is the case even for an expired list.
static bool IsCopyNewEnough(const std::string& url, const std::string& urlOfCopy, bool isExpired)
{
    // A changed URL always forces a download, even while the server is silent. An expired copy of
    // the right URL is used only during such silence.
    return url == urlOfCopy && (!isExpired || RemoteValues::Get().IsServerSilent());
}

static PlayerSettingStorage& Settings() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

void SongDataLoaderController::LoadSongData()
{
    const std::string url = MainUrl(defaultSongData);
    // Runs long after this method has returned, so it holds its own copy of the URL.
    auto take = [this, url](AssetRef<SongData> songs, bool isNew) {
        // Set before the check for null, because a failed load must also release the screens that
        // wait.
        isDownloadedSongData = true;
        if (!songs)
            return LogWarning("Load song data failed: {}", url);
        // The URL and the time describe the stored file. They are saved only when a new file is in
        // its place, otherwise the next start would take the old copy for the new list.
        if (isNew) {
            PlayerDataPrefs::SetSongDataUrlDownloaded(url);
            Settings().SaveSongDataCachedTime(LocalNow());
        }
        SongCatalog::ins->TakeNewSongs(songs);
        // Raised after the catalogue has received the list, which may still be waiting there while
        // a play or a screen with songs is open.
        onDownloadedSongData();
    };
    DownloadList(SongListUse::Play,
                 {.fileUrl = url,
                  .absoluteLocalFilePath = SongData::AbsoluteCachedSongDataAssetPath(),
                  .backupUrl = defaultSongData->CloudSongDataBackupUrl()},
                 IsCopyNewEnough(url, PlayerDataPrefs::GetSongDataUrlDownloaded(), SongData::IsExpired()), take);
}

void SongDataLoaderController::LoadSongDataAds()
{
    const std::string url = AdsUrl(defaultSongDataAds);
    auto take = [this, url](AssetRef<SongData> songs, bool isNew) {
        // As with the main list, a failure also counts as finished. The catalogue then keeps the
        // advertised songs that it has.
        isDownloadedSongDataAds = true;
        if (!songs)
            return LogWarning("Load song data ads failed: {}", url);
        if (isNew) {
            PlayerDataPrefs::SetSongDataAdsUrlDownloaded(url);
            Settings().SaveSongDataAdsCachedTime(LocalNow());
        }
        SongCatalog::ins->UpdateSongDataAds(songs);
    };
    DownloadList(SongListUse::Promote,
                 {.fileUrl = url,
                  .absoluteLocalFilePath = SongData::AbsoluteCachedSongDataAdsAssetPath(),
                  .backupUrl = defaultSongDataAds->CloudSongDataBackupUrl()},
                 IsCopyNewEnough(url, PlayerDataPrefs::GetSongDataAdsUrlDownloaded(), SongData::IsSongDataAdsExpired()),
                 take);
}

/// Downloads a list to a file of its own. It replaces the old list only after it was opened successfully.
void SongDataLoaderController::DownloadList(SongListUse use, FileDownload list, bool isCopyNewEnough, Take take)
{
    const std::string kept = list.absoluteLocalFilePath;
    // A download for "list" is written to "list.new", so the old list survives a download that
    // breaks off. A copy that is new enough keeps its path and is opened where it lies.
    if (!isCopyNewEnough)
        list.absoluteLocalFilePath += ".new";
    list.isUsable = CheckBundle;
    LogInfo("START DOWNLOAD SONG DATA: {} - the copy is new enough: {}", list.fileUrl, isCopyNewEnough);
    // The paths and the callback are captured by value, since the download ends after this method
    // has returned. What didn't come from the cache is new.
    auto open = [this, use, arrived = list.absoluteLocalFilePath, kept, take](bool isFromCache) {
        Start(this, OpenList(use, arrived, kept, !isFromCache, take));
    };
    auto fail = [take] { take(nullptr, false); };
    auto tell = [this](float progress) {
        // The text is shown only until the main list is finished. The advertised songs normally
        // load after that, so they leave the overlay alone. A progress of 0.1234 is shown as
        // 12.34%.
        if (progress > 0 && !isDownloadedSongData)
            SceneLoading::Instance()->ShowCustomLoadingText(
                fmt::format("{}: {}%", Translated("Loading Song Data"),
                            TextUtil::InLanguage(fmt::format("{:.2f}", progress * 100))));
    };
    CachedFileDownloader::Instance().Download(this, list, isCopyNewEnough, {open, fail, tell});
}

// The strings and the callback are passed by value because the routine outlives the call that
// started it.
Routine SongDataLoaderController::OpenList(SongListUse use, std::string arrived, std::string kept, bool isNew,
                                           Take take)
{
    BundleRef bundle;
    // The reference stays valid because `bundle` lives in the routine, which waits for the load to
    // end.
    auto open = [&bundle](BundleRef opened) { bundle = opened; };
    co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(arrived, false, "", open);
    co_await ReadSongData(bundle);
    const AssetRef<SongData> songs = TakeSongData(bundle, use);
    // There are three cases. A file without a usable list is deleted, so that it isn't opened
    // again; after a failed download of "list.new" the old "list" remains. A good new file
    // replaces the kept one. A good copy that was opened in place needs nothing.
    const Outcome stored = !songs ? DeleteFile(arrived) : arrived != kept ? MoveFile(arrived, kept) : Done{};
    if (!stored)
        LogError("{}", stored.Message());
    if (songs && isNew)
        songs->ClearExpiredSongAssets(); // the network works, so they can be downloaded again
    // If the file couldn't be moved, the songs are still used in this run but aren't reported as
    // new. The callback then saves no URL or time.
    take(songs, isNew && stored);
}

} // namespace rvx

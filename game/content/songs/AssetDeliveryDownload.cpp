/*
 * Makes the stage of a song available and manages the bundles that stages come from.
 * CheckAndDownloadMap chooses between a download, the built-in content and a pack. A downloaded
 * bundle is opened and handed to TakeMapBundle, which records it with its song and difficulty.
 * GetMap searches this current bundle afterwards, so it must be called after the load. DownloadMap
 * only stores the file and opens nothing. `loadedBundles` also remembers earlier bundles, for
 * GetText and for closing them later.
 */
#include "game/content/songs/AssetDeliveryDownload.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/content/CachedFilePath.h"
#include "game/content/Html5GameData.h"
#include "game/content/downloads/AssetBundleCenter.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/core/ProgressValue.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/stage/MapData.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AssetDeliveryDownload) {}

void AssetDeliveryDownload::OnCreated()
{
    NewestSingleton::OnCreated();
    // Kept from the start, so that IsDownloaded and RemoveDownloadedSong don't change their
    // behaviour if debug mode is switched while the program runs.
    debugModeAtStart = PlayerDataPrefs::isDebugMode;
}

/// Returns the possible names of the stage: first that for the chosen difficulty, then the normal one, for songs that
/// have no stage of their own for this difficulty.
static std::vector<std::string> MapNames(const Song& song)
{
    const std::string own = song.GetMapKey();
    return own == song.id ? std::vector{own} : std::vector{own, song.id};
}

/// Returns the files that a download may have stored. Web games have two, because each of their two addresses has its
/// own path.
static std::vector<std::string> DownloadedFiles(const Song& song)
{
    if (!song.NeedToDownloadAsset())
        return {};
    // The path depends on the chosen difficulty, so a file stored for another difficulty under
    // another path isn't in the result.
    std::vector<std::string> files{song.GetCachedAssetPath(Song::GameDifficultMode())};
    if (song.gameType == SongGameType::TUVO_HTML)
        files = {CachedPagePath(song.AssetUrl()), CachedPagePath(song.BackupAssetUrl())};
    return files;
}

// The key contains the week and not the song, so all songs of a week share one entry.
static std::string DownloadedKey(const Song& song) { return "IsDownloaded" + song.weekId; }

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongRef song, bool autoUnloadAsset, bool, Progress progressCallback)
{
    DebugLog::Log("CheckAndDownloadMap : last  song id : {} song id : {} current asset : {}",
                  currentSong ? currentSong->id : "null", song->id, currentBundle.expired() ? "False" : "True");
    if (IsCurrent(*song)) {
        // already loaded
    } else if (song->NeedToDownloadAsset()) {
        co_await LoadDownloaded(song, autoUnloadAsset, progressCallback);
    } else if (song->isIncludeInBuild) {
        co_await LoadBuiltIn(song, progressCallback);
    } else if (GetMap(*song)) {
        // The open bundle already contains a stage with this song's name, so only the song changes
        // and the bundle stays.
        currentSong = song;
    } else {
        co_await LoadPack(song, autoUnloadAsset);
    }
    // Reported after a failed load too. It means that the attempt is over, and only GetMap tells
    // whether there is a stage.
    if (progressCallback)
        progressCallback(1);
}

// Downloads

static bool IsWebGame(const Song& song) { return song.gameType == SongGameType::TUVO_HTML; }

/// Describes the download of a song's file. The server that the player has chosen is asked first.
static FileDownload FileOf(const Song& song, int cachedHours)
{
    FileDownload file{.fileUrl = song.AssetUrl(),
                      .cachedHours = cachedHours,
                      .isFileNeeded = true,
                      .isAwaited = true,
                      .backupUrl = song.BackupAssetUrl()};
    // The backup goes first if there is no main address, or if the player has turned the main
    // server off and a backup exists. With no backup, the main address is used whatever the player
    // chose.
    if (file.fileUrl.empty() || (!SettingController::IsUseMainServer && !file.backupUrl.empty()))
        std::swap(file.fileUrl, file.backupUrl);
    // Comes after the swap, because the path of a web game is derived from the address that is
    // asked first.
    if (IsWebGame(song)) {
        file.absoluteLocalFilePath = CachedPagePath(file.fileUrl);
        file.isUsable = CheckGamePage;
    } else {
        file.absoluteLocalFilePath = song.GetCachedAssetPath(Song::GameDifficultMode());
        file.isUsable = CheckBundle;
    }
    return file;
}

/// Downloads the file of a song. The last item of the routine is the last item of the download.
static Routine GetFile(SongRef song, int cachedHours, AssetDeliveryDownload::Progress progress)
{
    const FileDownload file = FileOf(*song, cachedHours);
    if (file.absoluteLocalFilePath.empty())
        co_return LogError("The song \"{}\" can't be downloaded: its id or address isn't a valid file name", song->id);
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached(file);
    while (download.Step()) {
        // Progress items go to the callback and are also yielded like all others, so the caller
        // sees every item of the download.
        if (const ProgressValue* now = download.Current().As<ProgressValue>(); now && progress)
            progress(now->Progress);
        co_yield download.Current();
    }
    if (const DownloadErrorMessage* problem = download.Current().As<DownloadErrorMessage>())
        LogWarning("The song \"{}\" can't be downloaded: {}", song->id, problem->Message);
    const HttpClientResponse* response = download.Current().As<HttpClientResponse>();
    // An answer from the cache leaves the stored time alone, so it stays the time of the last real
    // download.
    if (response && !response->FromCache)
        ApplicationStorageFactory::Instance().PlayerSettingStorage.SaveSongAssetTime(song->id, LocalNow());
}

static void ShowProgress(const Song& song, std::string_view label, float progress)
{
    // An unknown size of 0 is left out of the text. The percentage is cut, not rounded: 0.567 is
    // shown as 56%.
    const std::string size =
        song.bundleFileSize > 0 ? Format(" of {0}MB", TextUtil::InLanguage(Text(song.bundleFileSize))) : "";
    SceneLoading::Instance()->ShowCustomLoadingText(
        Format("{0} {1}...{2}%", Translated(label), song.songName, std::to_string(int(progress * 100))) + size);
}

Routine AssetDeliveryDownload::LoadDownloaded(SongRef song, bool autoUnloadAsset, Progress progress)
{
    constexpr const char* FromCache = "Loading song from cached";
    // The label is chosen once, before the download starts. Otherwise it would change as soon as
    // the file exists.
    auto tell = [song, progress, label = song->HasCachedAsset() ? FromCache : "Downloading map"](float part) {
        ShowProgress(*song, label, part);
        if (progress)
            progress(part);
    };
    // The outcome isn't examined here. After a failed download, an older copy at the same path can
    // still be opened below.
    co_await GetFile(song, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA, tell);
    // A web game has no bundle to open, so `currentBundle` and `currentSong` stay as they are.
    if (IsWebGame(*song))
        co_return;
    Bundle bundle;
    // Writes to a local variable by reference. This works because the routine waits here until the
    // bundle has been handled.
    auto take = [&bundle](Bundle opened) { bundle = opened; };
    co_await AssetBundleCenter::Instance().LoadLocalAssetBundleAsync(
        song->GetCachedAssetPath(Song::GameDifficultMode()), true, FromCache, take);
    if (bundle.expired()) {
        co_await LoadPack(song, autoUnloadAsset);
        co_return;
    }
    // Must come before GetNamedMap, which searches `currentBundle`.
    TakeMapBundle(song, bundle);
    if (GetNamedMap(*song))
        co_return;
    const std::string problem =
        Format("The bundle of the song \"{0}\" has no stage of its name: maps/{0}.template", song->id);
    // GetNamedMap has just failed, so a stage found here comes from OnlyStage.
    if (GetMap(*song))
        LogWarning("{}. The only stage in the bundle is used instead", problem);
    else
        LogError("{}", problem);
}

Routine AssetDeliveryDownload::DownloadMap(SongRef song, bool autoUnloadAsset, Callback onSuccess, Callback onFail,
                                           Progress onProgress)
{
    // This first answer counts only for songs without a download. For the others, the response
    // below replaces it.
    bool isThere = song->isIncludeInBuild || GetMap(*song);
    if (song->NeedToDownloadAsset()) {
        Routine file = GetFile(song, FileDownload::Never, onProgress);
        while (file.Step())
            co_yield file.Current();
        const HttpClientResponse* response = file.Current().As<HttpClientResponse>();
        // An outdated copy counts as a failure here, although LoadDownloaded would still try to
        // open it.
        isThere = response && !response->IsOutdated;
    } else if (!isThere) {
        co_await LoadPack(song, autoUnloadAsset);
    }
    // At most one of the two is called, and an empty callback is skipped.
    if (const Callback& answer = isThere ? onSuccess : onFail)
        answer();
}

// Loads the first name that exists and doesn't keep the result. GetMap asks Resources for the same
// path later. `currentSong` isn't changed, so a built-in song doesn't become the current one.
Routine AssetDeliveryDownload::LoadBuiltIn(SongRef song, Progress progress)
{
    for (const std::string& name : MapNames(*song)) {
        const std::string path = "maps/" + name;
        if (!Package::BuiltIn().Files().Has(path + ".template"))
            continue;
        auto request = Resources::LoadAsync<Object>(path);
        while (!request->IsDone()) {
            if (progress)
                progress(request->Progress());
            co_await NextFrame();
        }
        co_return;
    }
    LogError("The song \"{}\" has no stage below maps/", song->id);
}

/// Would load a pack that an application store delivers. No such store is supported, so this only logs an error. Closes
/// the current bundle first, if `autoUnloadAsset` is true.
Routine AssetDeliveryDownload::LoadPack(SongRef song, bool autoUnloadAsset)
{
    if (autoUnloadAsset) {
        Bundles::Close(currentBundle, Bundles::Loaded::Dies);
        // An expired bundle is enough to make IsCurrent false, so `currentSong` can stay.
        currentBundle.reset();
        currentDifficulty = Difficulty::normal;
    }
    co_await NextFrame();
    if (!song->NeedToDownloadAsset()) // otherwise the download has already logged the error
        LogError("Couldn't load pack {} : {}", song->weekId, "Not support asset delivery");
}

void AssetDeliveryDownload::TakeMapBundle(SongRef song, Bundle bundle)
{
    // These three fields belong together, because IsCurrent compares all of them.
    currentBundle = bundle;
    currentSong = std::move(song);
    currentDifficulty = Song::GameDifficultMode();
    // Removes dead entries and an earlier entry of the same bundle, so that each open bundle is
    // listed once, with the newest at the end.
    std::erase_if(loadedBundles, [&](const Bundle& one) { return one.expired() || one.lock() == bundle.lock(); });
    loadedBundles.push_back(std::move(bundle));
    DebugLog::Log("All asset packs loaded");
}

/// Returns the only stage in the bundle, because the author of the song may have given it another name. Returns null if
/// there are several, because nothing tells which one is right.
static Ref<Object> OnlyStage(Package& bundle)
{
    Ref<Object> only;
    for (const std::string& file : Bundles::Names(bundle)) {
        const Ref<Object> made =
            file.ends_with(".template") ? bundle.Template(file.substr(0, file.rfind('.'))) : nullptr;
        const Ref<MapData> stage = made ? made->Get<MapData>() : nullptr;
        // Only a template with MapData and at least one note counts as a stage. Other templates in
        // the bundle don't make the choice ambiguous.
        if (!stage || stage->noteDatas.empty())
            continue;
        if (only)
            return {};
        only = made;
    }
    return only;
}

Ref<Object> AssetDeliveryDownload::GetMap(const Song& song) const
{
    if (Ref<Object> named = GetNamedMap(song))
        return named;
    // The guess is made only for the song that the bundle was opened for. Any other song would get
    // a stage that isn't its own.
    return IsCurrent(song) ? OnlyStage(*currentBundle.lock()) : Ref<Object>();
}

Ref<Object> AssetDeliveryDownload::GetNamedMap(const Song& song) const
{
    // Both sources are searched for one name before the next name is tried. A built-in stage for
    // the chosen difficulty therefore wins over a normal one in the bundle.
    for (const std::string& name : MapNames(song))
        if (Ref<Object> map = FindMapObject(name, song.isIncludeInBuild))
            return map;
    return {};
}

Ref<Object> AssetDeliveryDownload::FindMapObject(const std::string& name, bool isIncludeInBuild) const
{
    Ref<Object> map = GetMapAssetFromBunlde(name);
    // The bundle has priority over the built-in content, which is searched only for songs that are
    // part of it.
    return map || !isIncludeInBuild ? map : Resources::Template("maps/" + name);
}

Ref<Object> AssetDeliveryDownload::GetMapAssetFromBunlde(std::string_view name) const
{
    const std::shared_ptr<Package> bundle = currentBundle.lock();
    return bundle ? bundle->Template(name) : Ref<Object>();
}

std::shared_ptr<TextAsset> AssetDeliveryDownload::GetText(std::string_view path) const
{
    // Searches from the oldest open bundle to the newest and takes the first match. The built-in
    // text is used only if no bundle has the path.
    for (const Bundle& bundle : loadedBundles)
        if (const std::shared_ptr<Package> open = bundle.lock())
            if (std::shared_ptr<TextAsset> text = open->Load<TextAsset>(path))
                return text;
    return Resources::Load<TextAsset>(path);
}

bool AssetDeliveryDownload::IsCurrent(const Song& song) const
{
    // Compares the files of the two difficulties, not the difficulties themselves. If normal and
    // hard share one file, changing between them needs no new load.
    return !currentBundle.expired() && currentSong && currentSong->id == song.id &&
           song.GetCachedAssetPath(Song::GameDifficultMode()) == song.GetCachedAssetPath(currentDifficulty);
}

bool AssetDeliveryDownload::IsDownloaded(const Song& song) const
{
    // Any existing file is enough, whatever its age. For a web game, one of its two pages
    // suffices.
    if (song.NeedToDownloadAsset())
        return std::ranges::any_of(DownloadedFiles(song), FileExists);
    return debugModeAtStart && (song.isIncludeInBuild || StoredSettings().GetInt(DownloadedKey(song)) >= 1);
}

bool AssetDeliveryDownload::IsLoaded(const Song& song) const
{
    if (song.isIncludeInBuild || IsCurrent(song))
        return true;
    // For a downloaded song, the file on the device is enough, even if its bundle isn't open.
    if (song.NeedToDownloadAsset())
        return IsDownloaded(song);
    // Reached only by songs without a download. Here the difficulty doesn't matter, unlike in
    // IsCurrent.
    return !currentBundle.expired() && currentSong && currentSong->id == song.id;
}

void AssetDeliveryDownload::RemoveDownloadedSong(const Song& song)
{
    for (const std::string& file : DownloadedFiles(song))
        if (!file.empty())
            ApplicationStorageFactory::Instance().DeviceStorage.DeleteFile(file);
    if (debugModeAtStart)
        StoredSettings().SetInt(DownloadedKey(song), 0);
    if (currentSong && currentSong->id == song.id) {
        // Drops the reference without closing the bundle. Its entry in `loadedBundles` remains, so
        // UnloadAllCurrentAssets can close it later.
        currentBundle.reset();
        currentSong = nullptr;
    }
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const std::vector<std::string>& ignoreSongIds)
{
    // The predicate also does the closing and runs once for each entry. The given ids are compared
    // with the names of the packages, and entries that match stay open and listed.
    std::erase_if(loadedBundles, [&](const Bundle& bundle) {
        const std::shared_ptr<Package> open = bundle.lock();
        if (open && std::ranges::find(ignoreSongIds, open->Name()) != ignoreSongIds.end())
            return false;
        Bundles::Close(bundle, Bundles::Loaded::Dies);
        return true;
    });
}

} // namespace rvx

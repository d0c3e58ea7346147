#include "game/content/songs/AssetDeliveryDownload.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/content/CachedFilePath.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/PlayerDataPrefs.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(AssetDeliveryDownload) {}

void AssetDeliveryDownload::OnCreated()
{
    Singleton::OnCreated();
    debugModeAtStart = PlayerDataPrefs::isDebugMode;
}

/// That of the difficulty first. Songs without an own stage for it use their normal one.
static std::vector<std::string> MapNames(const Song& song)
{
    const std::string own = song.GetMapKey();
    return own == song.id ? std::vector{own} : std::vector{own, song.id};
}

/// What a download leaves. Web games come from either of their addresses, each with a path of its own.
static std::vector<std::string> DownloadedFiles(const Song& song)
{
    if (!song.NeedToDownloadAsset())
        return {};
    std::vector<std::string> files{song.GetCachedAssetPath(Song::GameDifficultMode())};
    if (song.gameType == SongGameType::TUVO_HTML)
        files = {CachedFilePath(song.AssetUrl()), CachedFilePath(song.BackupAssetUrl())};
    return files;
}

static std::string DownloadedKey(const Song& song) { return "IsDownloaded" + song.weekId; }

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongRef song, bool autoUnloadAsset, bool, Progress progressCallback)
{
    DebugLog::Log("CheckAndDownloadMap : last  song id : {} song id : {} current asset : {}",
                  currentSong ? currentSong->id : "null", song->id, CurrentBundle() ? "True" : "False");
    if (IsCurrent(*song)) {
        // nothing to do
    } else if (song->isIncludeInBuild) {
        co_await LoadBuiltIn(song, progressCallback);
    } else if (GetMap(*song)) {
        currentSong = song;
    } else {
        co_await LoadPack(song, autoUnloadAsset);
    }
    if (progressCallback)
        progressCallback(1);
}

Routine AssetDeliveryDownload::DownloadMap(SongRef song, bool autoUnloadAsset, Callback onSuccess, Callback onFail,
                                           Progress)
{
    const bool isAtHand = song->isIncludeInBuild || GetMap(*song);
    if (!isAtHand)
        co_await LoadPack(song, autoUnloadAsset);
    if (const Callback& answer = isAtHand ? onSuccess : onFail)
        answer();
}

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

/// Packs that an application store delivers: there is no such store here.
Routine AssetDeliveryDownload::LoadPack(SongRef song, bool autoUnloadAsset)
{
    if (autoUnloadAsset) {
        std::erase(loadedBundles, CurrentBundle());
        currentBundle.reset();
        currentDifficulty = Difficulty::normal;
    }
    co_await NextFrame();
    LogError("Couldn't load pack {} : {}", song->weekId, "Not support asset delivery");
}

void AssetDeliveryDownload::TakeMapBundle(SongRef song, Bundle bundle)
{
    currentBundle = bundle;
    currentSong = std::move(song);
    currentDifficulty = Song::GameDifficultMode();
    if (std::ranges::find(loadedBundles, bundle) == loadedBundles.end())
        loadedBundles.push_back(std::move(bundle));
    DebugLog::Log("All asset packs loaded");
}

Ref<Object> AssetDeliveryDownload::GetMap(const Song& song) const
{
    for (const std::string& name : MapNames(song))
        if (Ref<Object> map = FindMapObject(name, song.isIncludeInBuild))
            return map;
    return {};
}

Ref<Object> AssetDeliveryDownload::FindMapObject(const std::string& name, bool isIncludeInBuild) const
{
    Ref<Object> map = GetMapAssetFromBunlde(name);
    return map || !isIncludeInBuild ? map : Resources::Template("maps/" + name);
}

Ref<Object> AssetDeliveryDownload::GetMapAssetFromBunlde(std::string_view name) const
{
    const Bundle bundle = CurrentBundle();
    return bundle ? bundle->Template(name) : Ref<Object>();
}

bool AssetDeliveryDownload::IsCurrent(const Song& song) const
{
    return CurrentBundle() && currentSong && currentSong->id == song.id &&
           song.GetCachedAssetPath(Song::GameDifficultMode()) == song.GetCachedAssetPath(currentDifficulty);
}

bool AssetDeliveryDownload::IsDownloaded(const Song& song) const
{
    if (song.NeedToDownloadAsset())
        return std::ranges::any_of(DownloadedFiles(song), FileExists);
    return debugModeAtStart && (song.isIncludeInBuild || StoredSettings().GetInt(DownloadedKey(song)) >= 1);
}

bool AssetDeliveryDownload::IsLoaded(const Song& song) const
{
    if (song.isIncludeInBuild || IsCurrent(song))
        return true;
    if (song.NeedToDownloadAsset())
        return IsDownloaded(song);
    return CurrentBundle() && currentSong && currentSong->id == song.id;
}

void AssetDeliveryDownload::RemoveDownloadedSong(const Song& song)
{
    for (const std::string& file : DownloadedFiles(song))
        if (!file.empty())
            ApplicationStorageFactory::Instance().DeviceStorage.DeleteFile(file);
    if (debugModeAtStart)
        StoredSettings().SetInt(DownloadedKey(song), 0);
    if (currentSong && currentSong->id == song.id) {
        currentBundle.reset();
        currentSong = nullptr;
    }
}

void AssetDeliveryDownload::UnloadAllCurrentAssets(const std::vector<std::string>& ignoreSongIds)
{
    std::erase_if(loadedBundles, [&](const Bundle& bundle) {
        return std::ranges::find(ignoreSongIds, bundle->Name()) == ignoreSongIds.end();
    });
}

} // namespace rvx

// Loading the song lists at the start of the program, and deleting everything that was downloaded for them.

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/Resources.h"
#include "game/content/CachedFilePath.h"
#include "game/content/songs/SongDataFile.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/levels/SongCatalog.h"

namespace rvx {

using namespace engine;

// The cached main list wins, and the built-in "SongData" is loaded only if LoadCachedSongData left
// songData null. The advertised songs and the singer test start from the built-in lists here.
void SongCatalog::LoadLists()
{
    songDataCharacterTest = Resources::Load<SongData>("SongDataCharacterTest");
    songDataAds = Resources::Load<SongData>("SongDataAds");
    LoadCachedSongData();
    if (!songData)
        songData = Resources::Load<SongData>("SongData");
}

void SongCatalog::TakeListsOf(const SongCatalog& other)
{
    // The event list is replaced whenever the other catalogue has one, while the lists below only
    // fill gaps, so a main list that was already loaded survives.
    if (other.eventSongData)
        eventSongData = other.eventSongData;
    if (!songData)
        songData = other.songData;
    if (!songDataAds)
        songDataAds = other.songDataAds;
}

void SongCatalog::LoadCachedSongData()
{
    if (const Result<BundleRef> list = Bundles::Open(SongData::AbsoluteCachedSongDataAssetPath())) {
        songData = TakeSongData(*list);
        DebugLog::Log("Load list song from cache");
    }
    if (!GameConfig::HTML5_GAME_URL.empty()) {
        Result<std::string> text = ReadTextFile(CachedFilePath(GameConfig::HTML5_GAME_URL));
        // Stops only if the stored text could be read and parsed. A missing or malformed file
        // leads on to the built-in list of web games.
        if (text && MakeListSongHtml5FromText(*text))
            return;
    }
    if (auto builtIn = Resources::Load<TextAsset>("tuvon_list"))
        MakeListSongHtml5FromText(builtIn->text);
}

// A file that can't be deleted is logged and the loop goes on, so one failure doesn't keep the
// other files on the disk. The lists themselves stay in memory.
void SongCatalog::ClearAllCachedSongAssets()
{
    for (const std::string& path :
         {SongData::AbsoluteCachedSongDataAssetPath(), SongData::AbsoluteCachedSongDataAdsAssetPath()})
        if (Outcome deleted = DeleteFile(path); !deleted)
            LogError("{}", deleted.Message());
    for (const AssetRef<SongData>& songs : {songData, songDataAds})
        if (songs)
            songs->ClearAllSongAssets();
    DeleteDownloadedFile(GameConfig::HTML5_GAME_URL);
    for (const SongRef& song : listSongsHtml5) {
        song->ClearCachedAsset();
        DeleteDownloadedPage(song->AssetUrl());
        DeleteDownloadedPage(song->BackupAssetUrl());
    }
}

} // namespace rvx

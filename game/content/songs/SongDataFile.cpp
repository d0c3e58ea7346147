#include "game/content/songs/SongDataFile.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/scene/Preload.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// Returns false if the id can't be used as a file name, or in a list with commas.
static bool IsUsableId(const std::string& id) { return IsPlainName(id) && id.find(',') == id.npos; }

static bool IsSound(const SongRef& song, SongListUse use)
{
    return song && IsUsableId(song->id) && song->songUrlCollection &&
           (use == SongListUse::Promote || song->isIncludeInBuild || song->NeedToDownloadAsset());
}

/// Returns false for songs that count as built in, but don't exist in this version of the game.
static bool CanBePlayed(const SongRef& song)
{
    return song && (!song->isIncludeInBuild || song->gameType == SongGameType::TUVO_HTML ||
                    Package::BuiltIn().Files().Has("maps/" + song->id + ".template"));
}

/// Returns the path of the first data asset in the bundle.
static std::string PathOfSongData(const Package& bundle)
{
    constexpr std::string_view Extension = ".asset";
    const std::vector<std::string>& names = Bundles::Names(bundle);
    auto found = std::ranges::find_if(names, [&](const std::string& name) { return name.ends_with(Extension); });
    return found == names.end() ? "" : found->substr(0, found->size() - Extension.size());
}

static std::shared_ptr<Package> OpenList(const BundleRef& bundle)
{
    const std::shared_ptr<Package> list = bundle.lock();
    if (list)
        list->pictureRoom = PictureMemory::ForIcons();
    return list;
}

Routine ReadSongData(BundleRef bundle)
{
    if (bundle.expired())
        co_return;
    const auto request = OpenList(bundle)->LoadAsync<SongData>(PathOfSongData(*bundle.lock()));
    co_await request;
}

AssetRef<SongData> TakeSongData(const BundleRef& bundle, SongListUse use)
{
    const std::shared_ptr<Package> open = OpenList(bundle);
    const AssetRef<SongData> songs = open ? open->Load<SongData>(PathOfSongData(*open)) : nullptr;
    Bundles::Close(bundle, Bundles::Loaded::Lives);
    if (!songs)
        return nullptr;
    if (use == SongListUse::Play && std::ranges::none_of(songs->listSong, CanBePlayed)) {
        // a mistake in the file, which would leave the player without songs
        LogError("No song in this song data can be played");
        return nullptr;
    }
    auto isBroken = [use](const SongRef& song) { return !IsSound(song, use); };
    const auto broken = std::ranges::find_if(songs->listSong, isBroken);
    if (broken == songs->listSong.end())
        return songs;
    LogError("Load song data failed song is error: {} - song count error : {}",
             *broken ? "\"" + (*broken)->id + "\" " + (*broken)->songName : "an empty entry",
             std::ranges::count_if(songs->listSong, isBroken));
    return nullptr;
}

} // namespace rvx

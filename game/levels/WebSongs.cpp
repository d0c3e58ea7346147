/*
 * Reads the list of web games and turns each entry into a song of the catalogue. The preferred
 * orientation is kept in a separate table by song id, from which LaunchOf fetches it when such a
 * song is started.
 */
#include "game/levels/WebSongs.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/object/RecordJson.h"
#include "game/content/Html5GameData.h"
#include "game/levels/SongCatalog.h"

#include <map>

namespace rvx {

using namespace engine;

static std::map<std::string, std::string> orientationsOfWebSongs;

std::string OrientationOfWebSong(const std::string& songId)
{
    const auto found = orientationsOfWebSongs.find(songId);
    // An unknown song gives an empty orientation.
    return found == orientationsOfWebSongs.end() ? "" : found->second;
}

std::shared_ptr<Html5GameData> LaunchOf(const Song& song)
{
    auto game = std::make_shared<Html5GameData>();
    game->bannerId = song.id;
    game->fileUrl = song.AssetUrl();
    // ToSong copies the flag in the other direction, so it comes back here unchanged.
    game->isStreamming = song.isIncludeInBuild;
    game->preferredOrientation = OrientationOfWebSong(song.id);
    return game;
}

static SongRef ToSong(const Html5GameData& game)
{
    auto song = std::make_shared<Song>();
    // The game's one id serves as song, week and mod, so each web game forms a week of its own.
    song->id = song->weekId = song->modId = game.bannerId;
    song->songName = song->singer = game.bannerText;
    song->gameType = SongGameType::TUVO_HTML;
    song->songUrlCollection->SetAssetUrl(game.fileUrl, Difficulty::normal);
    song->backgroundAssetUrl = game.bannerUrl;
    song->isIncludeInBuild = game.isStreamming;
    song->createdDate = game.createdDate;
    return song;
}

bool SongCatalog::MakeListSongHtml5FromText(View text)
{
    Result<Json> games = Json::Parse(text);
    if (!games || !games->IsList()) {
        LogError("the list of web games can't be read: {}", games ? "it is no list" : games.Message());
        return false;
    }
    // The old entries are dropped only after the text has been read as a list, so an unreadable
    // answer leaves them in place. Both containers are emptied together to keep them in step.
    listSongsHtml5.clear();
    orientationsOfWebSongs.clear();
    for (const Json& entry : *games) {
        Html5GameData game;
        FromJson(entry, game);
        // If an id occurs twice, the later orientation replaces the earlier one, while both songs
        // are listed.
        orientationsOfWebSongs[game.bannerId] = game.preferredOrientation;
        listSongsHtml5.push_back(ToSong(game));
    }
    return true;
}

} // namespace rvx

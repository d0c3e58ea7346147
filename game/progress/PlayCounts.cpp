// Counts how often each song was played, in a separate file.
#include "engine/base/Log.h"
#include "game/data/BinaryObjectStore.h"
#include "game/data/GameConfig.h"
#include "game/progress/PlayerInfoController.h"

#include <algorithm>
#include <limits>

namespace rvx {

using namespace engine;

std::string PlayerInfoController::NumTimePlaySongTableKey()
{
    return GameConfig::PLAYER_INFO_TABLE_KEY + "_NumTimePlaySongData";
}

ListPlayerPPData PlayerInfoController::GetNumTimePlaySongData()
{
    // If nothing can be loaded, the list is empty, so counting starts from there without a special
    // case.
    return BinaryObjectStore::Instance().Load<ListPlayerPPData>(NumTimePlaySongTableKey()).value_or(ListPlayerPPData{});
}

Outcome PlayerInfoController::SetListTimePlaySongData(const ListPlayerPPData& counts)
{
    return BinaryObjectStore::Instance().SaveOrKeep(counts, NumTimePlaySongTableKey());
}

// Reads the whole list, changes one entry and writes the whole list back. If that fails, the
// stored counts are meant to stay as they were, and the play is only missing from them.
void PlayerInfoController::CountTimePlaySong(const std::string& songId)
{
    ListPlayerPPData counts = GetNumTimePlaySongData();
    std::vector<PlayerPPData>& songs = counts.listPlayerPP;
    auto song = std::ranges::find(songs, songId, &PlayerPPData::songId);
    // The insertion may move the entries in memory, so the iterator it returns replaces the old
    // one. A new song starts at 0 and is raised to 1 below.
    if (song == songs.end())
        song = songs.insert(song, {songId, 0});
    // Here, pp is the number of plays. It stops at the largest int, because a signed overflow is
    // undefined.
    if (song->pp < std::numeric_limits<int>::max())
        ++song->pp;
    if (Outcome saved = SetListTimePlaySongData(counts); !saved)
        LogError("This play of {} isn't counted: {}", songId, saved.Message());
}

std::optional<PlayerPPData> PlayerInfoController::GetSongPlayMost()
{
    const ListPlayerPPData counts = GetNumTimePlaySongData();
    // Among songs with equal counts, the first in the list is returned. For an empty list,
    // max_element returns the end, which becomes nullopt.
    const auto most = std::ranges::max_element(counts.listPlayerPP, {}, &PlayerPPData::pp);
    return most == counts.listPlayerPP.end() ? std::nullopt : std::optional(*most);
}

} // namespace rvx

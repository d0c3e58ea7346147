// Queries on the songs of the current mode.

#include "engine/scene/Resources.h"
#include "game/content/characters/CharacterConfig.h"
#include "game/content/songs/SongSelection.h"
#include "game/core/RandomListUtil.h"
#include "game/data/GameRecords.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongOwnership.h"

#include <algorithm>

namespace rvx {

using namespace engine;
using Songs = SongCatalog::Songs;

int SongCatalog::IndexOf(View songId) const
{
    // If an event lists an id in several weeks, this finds the first entry; PlaceOfSong also
    // compares the week.
    auto found = std::ranges::find(listSong, songId, &Song::id);
    return found == listSong.end() ? -1 : int(found - listSong.begin());
}

/// Searches the mode's list first, because an event's songs are copies with their own week numbers.
SongRef SongCatalog::GetSong(View songId) const
{
    const Songs none;
    for (const Songs& songs : {std::cref(listSong), std::cref(listAllSongs), std::cref(listSongsHtml5),
                               std::cref(songDataCharacterTest ? songDataCharacterTest->listSong : none)}) {
        const auto found = std::ranges::find(songs, songId, &Song::id);
        if (found != songs.end())
            return *found;
    }
    return nullptr;
}

SongRef SongCatalog::GetCurrentSong() const
{
    // The cast makes a negative index huge, so one comparison rejects it along with an index that
    // is too high for the list.
    return size_t(currentSongId) < listSong.size() ? listSong[currentSongId] : nullptr;
}

SongRef SongCatalog::GetSongByIndex(int index) const
{
    const int count = int(listSong.size());
    // The index wraps around in both directions. With 5 songs, 7 gives 2, and -1 gives (-1 + 5) %
    // 5 = 4. The added count is needed because % keeps the sign, and the count is an int so that
    // the sum stays signed.
    return count ? listSong[(index % count + count) % count] : nullptr;
}

/// Returns the next open song of the chosen singer. After the last one returns null, because another singer has to be
/// chosen then.
static SongRef NextSongOfSinger()
{
    const auto catalogue = Resources::Load<CharacterConfig>("CharacterConfig");
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    // The cast also rejects a negative character index.
    if (!song || !catalogue || size_t(ComingPlay::ins->currentCharacterIndex) >= catalogue->characterData.size())
        return nullptr;
    const CharacterData& singer = catalogue->characterData[size_t(ComingPlay::ins->currentCharacterIndex)];
    // If the singer doesn't have the current song, this is the end of the list, and the loop finds
    // nothing.
    const auto sung = std::ranges::find(singer.songIds, song->id);
    // The search starts at the current song, which the test on `sung` skips, and it doesn't return
    // to the songs before it.
    for (auto id = sung; id != singer.songIds.end(); ++id)
        if (const SongRef next = SongCatalog::ins->GetSong(*id);
            next && id != sung && IsSongOpenTo(singer.characterID, *next))
            return next;
    return nullptr;
}

/// Returns the next song of a list. After the last one, starts again with the first one.
static SongRef NextInTurn(std::vector<std::string> ids, const std::string& current)
{
    // The ids are a copy, so turning them doesn't change the caller's order. For A, B, C with B
    // current, they become B, C, A: C is tried first, then A. An unknown current id leaves the
    // order as it is.
    std::ranges::rotate(ids, std::ranges::find(ids, current));
    const SongCatalog& songs = *SongCatalog::ins;
    for (const std::string& id : ids)
        if (const int index = songs.IndexOf(id); id != current && index >= 0)
            return songs.listSong[size_t(index)];
    return nullptr;
}

SongRef SongCatalog::GetNextSong() const
{
    if (ModeChoice::ins->Rules().songs == ModeSongs::OfSingerTest)
        return NextSongOfSinger();
    const std::vector<std::string>& inTurn = ComingPlay::ins->songsInTurn;
    // The chosen row counts only outside runs of weeks and only while the current song belongs to
    // it. Otherwise the order of the mode's list applies.
    if (const SongRef song = GetCurrentSong();
        song && !ModeChoice::ins->HasRunOfWeek() && std::ranges::count(inTurn, song->id))
        if (const SongRef next = NextInTurn(inTurn, song->id)) // null if the list has no other song
            return next;
    // One is added to the index rather than taken from the size, because the unsigned size of an
    // empty list would wrap around. At index 4 of 5 songs the result is null.
    return currentSongId >= 0 && size_t(currentSongId) + 1 < listSong.size() ? listSong[currentSongId + 1] : nullptr;
}

int SongCatalog::GetCurrentSongIndex(View songId) const
{
    // Part of an id is enough here, unlike in IndexOf: "song" finds "my-song-2". An empty text
    // matches the first song.
    auto found =
        std::ranges::find_if(listSong, [&](const SongRef& song) { return song->id.find(songId) != song->id.npos; });
    return found == listSong.end() ? -1 : int(found - listSong.begin());
}

Songs SongCatalog::GetWeekSong(int week) const
{
    return Select(listSong, [week](const SongRef& song) { return song->week == week; });
}

Songs SongCatalog::GetWeekSong(int week, GameMode mode) const
{
    return Select(listSong, [&](const SongRef& song) {
        // The test of singers takes only songs with a vocal track; other modes get the whole week.
        return song->week == week && (mode != GameMode::CharacterTestV2 || song->hasVocal);
    });
}

Songs SongCatalog::GetWeekSong(View weekId) const
{
    // The id still names the same week when a new list gives it another number.
    return Select(listSong, [&](const SongRef& song) { return song->weekId == weekId; });
}

std::string SongCatalog::GetSongIdKey(View songId) const
{
    // These two modes have keys of their own, so the same song has separate entries there. All
    // other modes share the plain id.
    switch (ModeChoice::ins->gameMode) {
    case GameMode::FreePlayShottingGame:
        return GameRecords::MakeKeyForShottingGameMode(songId);
    case GameMode::BrindleFreePlay:
        return GameRecords::MakeKeyForBrindleMode(songId);
    default:
        return std::string(songId);
    }
}

Songs SongCatalog::GetListSongRecommend(const Song& currentSong) const
{
    constexpr int wanted = 10, newOnes = 3, hotOnes = 3;
    auto isOther = [&](const SongRef& song) { return song->id != currentSong.id; };
    auto isHot = [&](const SongRef& song) {
        return isOther(song) && songData && std::ranges::count(songData->listHotSongsID, song->id);
    };
    // The other songs of the same week come first and aren't limited in number.
    Songs songs =
        Select(listSong, [&](const SongRef& song) { return song->weekId == currentSong.weekId && isOther(song); });
    std::ranges::copy(RandomListUtil::TakeRandom(Newest(listSong), newOnes), std::back_inserter(songs));
    std::ranges::copy(RandomListUtil::TakeRandom(Select(listSong, isHot), hotOnes), std::back_inserter(songs));
    // The filler is chosen from songs that haven't been picked yet.
    Songs missing =
        Select(listSong, [&](const SongRef& song) { return isOther(song) && !std::ranges::count(songs, song); });
    // With 4 songs collected, 6 are added. A week with 12 others would give a negative number,
    // which max turns into 0, so the result can be longer than `wanted`.
    std::ranges::copy(RandomListUtil::TakeRandom(missing, std::max(wanted - int(songs.size()), 0)),
                      std::back_inserter(songs));
    // The song that follows leads the list. An entry for it is taken out first, so that it moves
    // to the front; if it wasn't there, the list grows by one.
    if (SongRef next = GetNextSong()) {
        if (auto found = std::ranges::find(songs, next); found != songs.end())
            songs.erase(found);
        songs.insert(songs.begin(), next);
    }
    return songs;
}

SongRef SongCatalog::SetRandomSong() const
{
    // This only returns a song and leaves the current one unchanged.
    return listSong.empty() ? nullptr : listSong[engine::SharedRandom().Index(listSong.size())];
}

} // namespace rvx

/*
 * Decides whether a play was of one wanted song, and supplies that song's title, singer, week and
 * picture to achievement texts. The song is looked up anew on each call, by id or by position.
 * IsPassed accepts only a song in the current list, while the texts and the icon go through
 * SongForTexts, which can look further.
 */
#include "game/progress/filters/SongFilter.h"

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/SongCatalog.h"

#include <algorithm>
#include <utility>

namespace rvx {

using namespace engine;

DESCRIBE(SongFilter)
{
    BASES(BaseAchievementFilter)
    FIELDS(targetSpecificSong, songIndex, songId)
}

static SongRef Find(const SongCatalog::Songs& songs, const std::string& id)
{
    auto found = std::ranges::find(songs, id, &Song::id);
    return found == songs.end() ? nullptr : *found;
}

SongRef SongFilter::GetTargetSong() const
{
    const SongCatalog::Songs& songs = SongCatalog::ins->listSong;
    if (targetSpecificSong)
        return Find(songs, songId);
    // The empty list has to be ruled out here, because back() below needs at least one song.
    if (songs.empty() || songIndex < 0)
        return nullptr;
    if (songIndex < int(songs.size()))
        return songs[size_t(songIndex)];
    // Reading and setting the flag in one step logs the problem once per filter, not at each
    // lookup. With three songs and songIndex 5, the song at index 2 is returned.
    if (!std::exchange(isReported, true))
        LogError("Song filter {} has index is out of range{}", name, songIndex);
    return songs.back();
}

/// Also finds songs that the current mode doesn't list, because achievements are shown in any mode.
SongRef SongFilter::SongForTexts() const
{
    const SongRef song = GetTargetSong();
    // A position means nothing outside the current list, so only a search by id goes on to the
    // whole catalogue.
    return song || !targetSpecificSong ? song : Find(SongCatalog::ins->Catalogue(), songId);
}

bool SongFilter::IsPassed(const IFilterInput& condition)
{
    const SongRef song = GetTargetSong();
    const FinishedGameActivity* play = SkilledPlayOfSongIn(condition);
    return song && play && play->SongId == song->id;
}

std::string SongFilter::Description() const
{
    const SongRef song = SongForTexts();
    return Format(Translated("Play {0} song"), song ? song->songName : songId);
}

std::string SongFilter::ReplaceKeywords(std::string text) const
{
    if (const SongRef song = SongForTexts()) {
        ReplaceAll(text, "~songName~", song->songName);
        ReplaceAll(text, "~singer~", song->singer);
        ReplaceAll(text, "~week~", std::to_string(song->week));
    }
    return text;
}

SpriteRef SongFilter::Icon() const
{
    const SongRef song = SongForTexts();
    return song ? song->opCharacterIcon : nullptr;
}

} // namespace rvx

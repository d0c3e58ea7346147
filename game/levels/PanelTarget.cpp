/*
 * Turns the id of a mod or week into its first listed song, then puts the panel name, the id and
 * that song's week into shared state, which has to happen before the panel opens.
 */
#include "game/levels/PanelTarget.h"

#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <utility>

namespace rvx {

SongRef FirstSongOf(std::string_view modOrWeekId)
{
    const SongCatalog::Songs songs = SongCatalog::ins->Catalogue(); // the current mode may list other songs
    const auto found = std::ranges::find_if(
        songs, [&](const SongRef& song) { return song->modId == modOrWeekId || song->weekId == modOrWeekId; });
    // An empty id would match a song whose mod id is empty, so it gives null whatever the search
    // found.
    return modOrWeekId.empty() || found == songs.end() ? nullptr : *found;
}

void ChoosePanelTarget(const std::string& panel, const std::string& modOrWeekId)
{
    if (std::exchange(SongCatalog::ins->needUpdateListSong, false))
        SongCatalog::ins->UpdateListSong(); // otherwise the panel does it later, which may change the week numbers
    ComingPlay::ins->screenId = modOrWeekId;
    ComingPlay::ins->screenName = panel;
    const SongRef song = FirstSongOf(modOrWeekId);
    // An id that isn't in the list leaves the chosen week as it was, while an empty id resets it
    // to week 0.
    if (song || modOrWeekId.empty()) {
        Weeks::ins->currentWeek = song ? song->week : 0;
        Weeks::ins->isWeekWanted = song && panel.starts_with("StoryMode");
    }
}

} // namespace rvx

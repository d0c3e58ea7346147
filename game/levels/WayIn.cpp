/*
 * Turns the id of a mod or week into its first song and prepares LevelController and Weeks, so
 * that the panel opened afterwards shows the right place.
 */
#include "game/levels/WayIn.h"

#include "game/levels/LevelController.h"
#include "game/levels/Weeks.h"

#include <algorithm>
#include <utility>

namespace rvx {

SongRef FirstSongOf(std::string_view modOrWeekId)
{
    const LevelController::Songs songs = LevelController::ins->Catalogue(); // the last mode may list others
    const auto found = std::ranges::find_if(
        songs, [&](const SongRef& song) { return song->modId == modOrWeekId || song->weekId == modOrWeekId; });
    // The empty id is excluded because it could match a song whose modId is empty.
    return modOrWeekId.empty() || found == songs.end() ? nullptr : *found;
}

void LeadTo(const std::string& panel, const std::string& modOrWeekId)
{
    LevelController& levels = *LevelController::ins;
    // The exchange clears the flag, so that the panel doesn't update the list again after the week
    // number was taken from it.
    if (std::exchange(levels.needUpdateListSong, false))
        levels.UpdateListSong(); // the panel would, and weeks may get other numbers
    levels.screenId = modOrWeekId;
    levels.screenName = panel;
    const SongRef song = FirstSongOf(modOrWeekId);
    // An id that is no longer in the catalogue leaves the chosen week as it was.
    if (song || modOrWeekId.empty()) {
        Weeks::ins->currentWeek = song ? song->week : 0;
        Weeks::ins->isWeekWanted = song && panel.starts_with("StoryMode");
    }
}

} // namespace rvx

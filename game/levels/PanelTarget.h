/// Prepares the panel of the mode selection to which a banner leads, so that it opens at a mod or a week.
#pragma once

#include "game/chart/Song.h"

#include <string>
#include <string_view>

namespace rvx {

/// Returns the first song of a mod or a week, or null if the song list no longer has it.
SongRef FirstSongOf(std::string_view modOrWeekId);
/// Chooses the mod or week that a panel shows. The caller still has to open the panel. If the id is empty, forgets the
/// week that was chosen last.
void ChoosePanelTarget(const std::string& panel, const std::string& modOrWeekId);

} // namespace rvx

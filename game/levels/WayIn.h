/// Where banners lead: to a panel of the mode selection, open at a mod or a week.
#pragma once

#include "game/chart/Song.h"

#include <string>
#include <string_view>

namespace rvx {

/// None when a server's list has dropped it.
SongRef FirstSongOf(std::string_view modOrWeekId);
/// The panel is still to be opened. Without an id it isn't led to the week that was chosen last.
void LeadTo(const std::string& panel, const std::string& modOrWeekId);

} // namespace rvx

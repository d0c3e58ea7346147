/// Updates the running program after its stored progress was deleted, restored, or moved to the server.
#pragma once

namespace rvx {

/// Resets what the game still knows of the old progress. If the current screen has the settings, loads it again.
/// Doesn't interrupt a play.
void RefreshAfterProgressChange();
/// Deletes the player's progress and all options.
void DeleteProgress();

} // namespace rvx

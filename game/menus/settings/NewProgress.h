/// Progress that is deleted, or that a backup brings or takes away, while the program runs.
#pragma once

namespace rvx {

/// What the game remembers of the old one is forgotten, and menus open anew. A play and its result go on.
void TakeStoredProgress();
/// With all options.
void DeleteProgress();

} // namespace rvx

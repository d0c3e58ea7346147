#pragma once

namespace rvx {

/// For whoever has exchanged what is stored of the player as a whole: services remember some of it, a story without any
/// open week could never begin, and a backup of an earlier version lacks what has come since.
void BeginWithStoredProgress();

/// Menus show what was stored when they opened, so they open anew. A play and its result go on.
void ShowStoredProgress();

} // namespace rvx

/// Combines two states of the player's progress, for example that of this device and that of a backup.
#pragma once

#include "engine/base/Settings.h"

namespace rvx {

/// Keeps the larger of two scores or counts, everything that is unlocked in one of the two states, the entries of both
/// lists, and the unfinished week that is further. Of two choices, such as names, colours and favourite songs, keeps
/// that of `after`.
engine::Settings Joined(const engine::Settings& before, const engine::Settings& after);

/// Like Joined, but adds up counts, such as coins, by the ledgers of both states (Ledger.h).
engine::Settings JoinedAndCounted(const engine::Settings& before, const engine::Settings& after);

} // namespace rvx

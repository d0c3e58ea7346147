/// The ledger: what the player's coins and other counts consist of. When the progress of two devices is combined, an
/// amount that both of them contain must count only once. Therefore each amount has an entry that never changes: the
/// stored setting "ledger/<source>/<count>". The source is random, or the name of a reward that the player gets once.
///
///     PlayerCoin = 470                                      # what the game uses
///     ledger/first-coins/PlayerCoin = 100
///     ledger/achievement-fireproof-coins-150/PlayerCoin = 150
///     ledger/5f0c73a1/PlayerCoin = 220                      # all other changes up to the latest backup or restore
#pragma once

#include "engine/base/Settings.h"

#include <string>
#include <string_view>

namespace rvx {

/// The beginning of the keys of all entries.
constexpr std::string_view LedgerPrefix = "ledger/";
/// The source of what the player had before the ledger existed. Of two such amounts only the larger one counts, because
/// older versions have also copied coins from device to device.
constexpr std::string_view BeforeLedger = "before";

/// Writes all changes of counts that aren't in the ledger yet into entries with this source.
void WriteLedger(engine::Settings& progress, std::string_view source);
/// Does the same with a new random source, before the progress is combined with a backup.
void WriteLedger(engine::Settings& progress);
/// Gives a backup of an earlier version its ledger. The same backup always gets the same one, so that its amounts count
/// once, even if it is restored several times.
void AddLedger(engine::Settings& backup);
/// If the player has begun anew since the backup, and has spent first coins, adds them to the backup, because its coins
/// must not become fewer. Only one game's first coins are paid back, however often the player begins anew.
void PayBackFirstCoins(engine::Settings& backup, const engine::Settings& progress);
/// Sets each count to the sum of its entries, but not below 0.
void CountFromLedger(engine::Settings& progress);
/// Returns the count that a key belongs to if it is an entry, else the key itself.
std::string_view CountOfEntry(std::string_view key);

/// Writes an entry for a reward that the player gets only once. The caller then adds the amount to the count. Returns
/// false if there is an entry already, because the player got the reward on another device.
bool WriteReward(std::string_view source, std::string_view count, int amount);

/// Adds the counts that a version without a ledger has moved to the backup of this device. It remembered them in the
/// stored settings, because its server kept only the larger of two counts.
void TakeBackMoved();

bool HasLedger(const engine::Settings& progress);
/// Returns true if the progress was made after this backup, on the device that sent it or on one that restored it.
bool ContinuesBackup(const engine::Settings& progress, const engine::Settings& backup);

} // namespace rvx

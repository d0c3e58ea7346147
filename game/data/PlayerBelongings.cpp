// The part of PlayerDataPrefs for coins, items, counters and the dates of daily counters.
#include "engine/base/Numbers.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"

namespace rvx {

using namespace engine;

namespace {

/// Adds without overflow: the result is limited to the range of int, so that a player with the highest balance doesn't
/// lose it by winning one more coin.
int Sum(double a, double b) { return ToInt(a + b); }

} // namespace

// Until a balance is stored, the player has the default of the configuration, so the first
// addition starts from that amount and not from 0.
int PlayerDataPrefs::GetPlayerCoin() { return StoredInt("PlayerCoin", GameConfig::DEFAULT_PLAYER_COIN); }
void PlayerDataPrefs::SetPlayerCoin(int value) { Store("PlayerCoin", value); }
void PlayerDataPrefs::AddPlayerCoin(int amount) { SetPlayerCoin(Sum(GetPlayerCoin(), amount)); }
// Negates as double, because the smallest int has no positive counterpart in int: -(-2147483648)
// would overflow before Sum could limit the result.
void PlayerDataPrefs::SubtractPlayerCoin(int amount) { SetPlayerCoin(Sum(GetPlayerCoin(), -double(amount))); }

int PlayerDataPrefs::GetBoostItemCount(BoostItemType type)
{
    // The limit is applied when reading. The setter stores its value unchanged, so a stored count
    // can differ from the one returned.
    return ClampCounter(StoredInt(StoredKey("num_", NameOf(type))));
}
void PlayerDataPrefs::SetBoostItemCount(BoostItemType type, int value)
{
    // IsBoostCount in OwnKeys.cpp recognises this key by the same prefix and name. If the format
    // changes in one place only, the counts drop out of backups.
    StoreAndSave(StoredKey("num_", NameOf(type)), value);
}

int PlayerDataPrefs::GetGachaItemCount(View itemId) { return ClampCounter(StoredInt(StoredKey("gachaItem_", itemId))); }
void PlayerDataPrefs::SetGachaItemCount(View itemId, int value) { Store(StoredKey("gachaItem_", itemId), value); }
void PlayerDataPrefs::AddGachaItemCount(View itemId, int amount)
{
    // The stored count is limited before the amount is added. A negative amount takes items away,
    // and the result isn't compared with 0 here.
    SetGachaItemCount(itemId, Sum(GetGachaItemCount(itemId), amount));
}

// The counters and dates of advertisements belong to Device in OwnKeys.cpp, so backups don't
// contain them and pages can't change them.
int PlayerDataPrefs::GetNumberAdAccumulateReward() { return ClampCounter(StoredInt("NumberAdAccumulateReward")); }
void PlayerDataPrefs::SetNumberAdAccumulateReward(int value) { Store("NumberAdAccumulateReward", value); }
int PlayerDataPrefs::GetNumberTimeReceiveAdAccumulateReward()
{
    return ClampCounter(StoredInt("NumberTimeReceiveAdAccumulateReward"));
}
void PlayerDataPrefs::SetNumberTimeReceiveAdAccumulateReward(int value)
{
    Store("NumberTimeReceiveAdAccumulateReward", value);
}
DateTime PlayerDataPrefs::GetLastAdAccumulateDate() { return StoredDate("LastTimeLoginAdAccumulate"); }
// Stores the text as it is. A wrong format is noticed only when the date is read.
void PlayerDataPrefs::SetLastAdAccumulateDate(View date) { Store("LastTimeLoginAdAccumulate", date); }

// Nothing here resets the count when a new day begins. The caller compares GetLastGetMoreCoinDate
// with the current day, then sets both the count and the date.
int PlayerDataPrefs::GetNumTimeGetMoreCoinByAdsInDay()
{
    return ClampCounter(StoredInt("NumTimeGetMoreCoinByAdsInDay"));
}
void PlayerDataPrefs::SetNumTimeGetMoreCoinByAdsInDay(int value) { Store("NumTimeGetMoreCoinByAdsInDay", value); }
DateTime PlayerDataPrefs::GetLastGetMoreCoinDate() { return StoredDate("lastTimeGetMoreCoin"); }
void PlayerDataPrefs::SetLastGetMoreCoinDate(View date) { Store("lastTimeGetMoreCoin", date); }

int PlayerDataPrefs::GetNumberTimePlayGame() { return ClampCounter(StoredInt("number_time_play_game")); }
void PlayerDataPrefs::SetNumberTimePlayGame(int value) { StoreAndSave("number_time_play_game", value); }
// Adds in int without Sum, so the limit of ClampCounter has to leave room for one more.
void PlayerDataPrefs::IncreaseNumberTimePlayGame() { SetNumberTimePlayGame(GetNumberTimePlayGame() + 1); }
// OwnKeys.cpp lists this key as Progress, but has no entry for "number_time_play_game". The two
// counters can therefore drift apart after a backup is restored.
int PlayerDataPrefs::GetNumberTimePlaySong() { return ClampCounter(StoredInt("number_time_play_song")); }
void PlayerDataPrefs::SetNumberTimePlaySong(int value) { StoreAndSave("number_time_play_song", value); }
void PlayerDataPrefs::IncreaseNumberTimePlaySong() { SetNumberTimePlaySong(GetNumberTimePlaySong() + 1); }

// Returned as text, unlike the dates above, so the caller has to parse it and to expect text that
// is no time.
std::string PlayerDataPrefs::GetLastTimeOutGame() { return StoredText("last_time_out_game"); }
void PlayerDataPrefs::SetLastTimeOutGame(View time) { Store("last_time_out_game", time); }
std::string PlayerDataPrefs::GetLastTimeShowRateGame() { return StoredText("last_time_show_rate_game"); }
void PlayerDataPrefs::SetLastTimeShowRateGame(View time) { Store("last_time_show_rate_game", time); }
bool PlayerDataPrefs::IsLatencyDialogShown() { return StoredInt("is-show-dialog-adjust-latency-audio") > 0; }
void PlayerDataPrefs::SetLatencyDialogShown(int value) { Store("is-show-dialog-adjust-latency-audio", value); }

} // namespace rvx

/*
 * Reads and writes single values of the stored settings, under fixed keys or under a prefix with a
 * song's id or a number. Lists of ids are one text separated by commas, so an id must not contain
 * a comma. Song infos and the purchase log are JSON texts, and their getters replace unusable text
 * with a fallback value. The values aren't cached here: adding to a list or to the log reads the
 * whole value, changes it and writes it back.
 */
#include "game/data/GameRecords.h"

#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredKey.h"

namespace rvx {

using namespace engine;

// The result owns its text, so it stays valid after the temporary StoredKey is gone, which a
// returned view might not.
template<class... Parts> static std::string Key(const Parts&... parts)
{
    return std::string(std::string_view(StoredKey(parts...)));
}

static std::vector<std::string> ReadIds(std::string_view key)
{
    std::string_view ids = StoredSettings().ViewText(key);
    // The check makes a missing or empty setting an empty list, whatever Split returns for an
    // empty text.
    return ids.empty() ? std::vector<std::string>() : Split(ids, ",");
}

int GameRecords::getTotalNumberSongUnlock() { return ClampCounter(StoredInt("total_number_song_unlock")); }
void GameRecords::setTotalNumberSongUnlock(int value) { StoreAndSave("total_number_song_unlock", value); }
void GameRecords::countTotalNumberSongUnlock() { setTotalNumberSongUnlock(getTotalNumberSongUnlock() + 1); }
std::vector<std::string> GameRecords::getListLastSongsUnlock() { return ReadIds("last_songs_unlock"); }
void GameRecords::setListLastSongsUnlock(View songIds) { StoreAndSave("last_songs_unlock", songIds); }

void GameRecords::setLastSongsUnlock(View songId)
{
    std::vector<std::string> ids = getListLastSongsUnlock();
    // Drops the oldest id, at the front, when the list is full. With a limit of 3, "a,b,c" and a
    // new "d" become "b,c,d". One call removes at most one id, so a list already above the limit
    // doesn't shrink. The test for an empty list keeps erase valid for any limit.
    if (!ids.empty() && int(ids.size()) >= GameConfig::NUMBER_SONG_LAST_UNLOCK)
        ids.erase(ids.begin());
    std::string text;
    // Each kept id brings its own comma, so the new id can follow directly, even if none were
    // kept.
    for (const std::string& id : ids)
        text += id + ",";
    setListLastSongsUnlock(text += songId);
}

int GameRecords::getHighScoreStar(View songId) { return StoredInt(StoredKey("high_score_star_", songId)); }
bool GameRecords::isRemoveAds() { return StoredInt("remove_ads") > 0; }
void GameRecords::setRemoveAdsFlag(int value) { StoreAndSave("remove_ads", value); }
void GameRecords::setSongInfo(View songId, View json) { StoreAndSave(StoredKey("song_info_", songId), json); }

Json GameRecords::getSongInfo(View songId)
{
    Result<Json> info = Json::Parse(StoredSettings().ViewText(StoredKey("song_info_", songId)));
    // Text that doesn't parse and JSON that isn't an object both give the absent value, so callers
    // have only one failure to handle.
    return info && info->IsObject() ? std::move(*info) : Json();
}

// Here the prefix follows the id, while MakeKeyForBrindleMode puts the same text in front. Song
// "s1" gets "s1-2jivler" here and "-2jivlers1" there, so only the order keeps the two modes apart.
std::string GameRecords::MakeKeyForTwoJivlerMode(View songId) { return Key(songId, PREFIX_TWO_JIVLER); }
std::string GameRecords::MakeKeyForBrindleMode(View songId) { return Key(PREFIX_TWO_JIVLER, songId); }
std::string GameRecords::MakeKeyForShottingGameMode(View songId) { return Key(PREFIX_SHOTTING_GAME, songId); }
std::string GameRecords::MakeKeyForCharacterTestMode(View songId, View variant)
{
    // Variant "2" of song "s1" gives "ctest-2-s1".
    return Key(PREFIX_CHARACTER_TEST, variant, "-", songId);
}

std::vector<std::string> GameRecords::getListSongsExtra() { return ReadIds("list_song_extra_id"); }
void GameRecords::setListSongsExtra(View songIds) { StoreAndSave("list_song_extra_id", songIds); }

void GameRecords::addSongExtra(View songId)
{
    std::string ids = StoredText("list_song_extra_id");
    // The comma is written only between ids, so the list doesn't begin with an empty one. An id
    // that is already present is added again.
    setListSongsExtra(ids.empty() ? std::string(songId) : ids + "," + std::string(songId));
    StoredSettings().SetInt("recent_add_new_songs", 1);
}

void GameRecords::SetRecentAddNewSongsFlag(int value) { StoreAndSave("recent_add_new_songs", value); }
// A stored version covers all lower ones: after setupStatusListSong(5), versions up to 5 count as
// set up and 6 doesn't.
bool GameRecords::isSetupStatusListSong(int version) { return StoredInt("setup_song_data_version") >= version; }
void GameRecords::setupStatusListSong(int version) { StoreAndSave("setup_song_data_version", version); }
bool GameRecords::isBanned() { return StoredInt("is_banned") == 1; }
void GameRecords::setBannedStatus(int value) { StoreAndSave("is_banned", value); }
std::string GameRecords::getSongName(View songId) { return StoredText(StoredKey("song_name_", songId)); }
void GameRecords::setSongName(View songId, View name) { StoreAndSave(StoredKey("song_name_", songId), name); }
std::string GameRecords::getSingerName(View songId) { return StoredText(StoredKey("singer_name_", songId)); }
void GameRecords::setSingerName(View songId, View name) { StoreAndSave(StoredKey("singer_name_", songId), name); }
bool GameRecords::isClickAdsID(int number) { return StoredInt(StoredKey("click_ads_", number)) != 0; }
void GameRecords::setClickAdsID(int number, int value) { StoreAndSave(StoredKey("click_ads_", number), value); }

Json GameRecords::getLogBuyCoinData()
{
    Result<Json> log = Json::Parse(StoredSettings().ViewText("log_buy_coin_data"));
    // The fallback is an empty list, not an absent value, because logBuyCoin adds to the result
    // without a check. If the stored log is unreadable, the next purchase therefore starts a new
    // one.
    return log && log->IsList() ? std::move(*log) : Json::List();
}

void GameRecords::logBuyCoin(View packId, int coinsAdded, int playerCoins, View transactionId)
{
    Json log = getLogBuyCoinData();
    // The reference leads into log, so the fields set through it are part of what Write returns
    // below.
    Json& entry = log.Add(Json::Object());
    entry.Set("pack_id", packId);
    entry.Set("coin_add", coinsAdded);
    entry.Set("player_coin", playerCoins);
    entry.Set("transaction_id", transactionId);
    StoreAndSave("log_buy_coin_data", log.Write());
}

void GameRecords::clearLogBuyCoinData()
{
    // Erasing doesn't go through StoreAndSave as the setters do, so Save follows explicitly.
    StoredSettings().Erase("log_buy_coin_data");
    StoredSettings().Save();
}

} // namespace rvx

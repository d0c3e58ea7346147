/*
 * Keeps small facts about the player and the songs in the stored settings, with no copy in memory:
 * a getter reads the settings again at each call. Some keys are fixed, others are joined from a
 * prefix and a song id or a number. Lists of ids are one text with commas, while song details and
 * the log of bought coins are JSON. Setters write through StoreAndSave, so a renamed key loses the
 * values that players already have.
 */
#include "game/core/GameStatic.h"

#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/data/StoredKey.h"
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(GameStatic) { FIELDS(gameController) }

template<class... Parts> static std::string Key(const Parts&... parts)
{
    // The StoredKey ends with this statement, so its text is copied into a string that the caller
    // owns.
    return std::string(std::string_view(StoredKey(parts...)));
}

static std::vector<std::string> ReadIds(std::string_view key)
{
    std::string_view ids = StoredSettings().ViewText(key);
    // An empty text gives an empty list, whatever Split would make of it.
    return ids.empty() ? std::vector<std::string>() : Split(ids, ",");
}

int GameStatic::getTotalNumberSongUnlock() { return StoredInt("total_number_song_unlock"); }
void GameStatic::setTotalNumberSongUnlock(int value) { StoreAndSave("total_number_song_unlock", value); }
void GameStatic::countTotalNumberSongUnlock() { setTotalNumberSongUnlock(getTotalNumberSongUnlock() + 1); }
std::vector<std::string> GameStatic::getListLastSongsUnlock() { return ReadIds("last_songs_unlock"); }
void GameStatic::setListLastSongsUnlock(View songIds) { StoreAndSave("last_songs_unlock", songIds); }

// Appends the song to a list that runs from the oldest to the newest. With a limit of 3 and
// "a,b,c" stored, adding "d" drops "a" and stores "b,c,d". A song that is already in the list is
// added again.
void GameStatic::setLastSongsUnlock(View songId)
{
    std::vector<std::string> ids = getListLastSongsUnlock();
    // The check for an empty list protects the erase if the limit is 0.
    if (!ids.empty() && int(ids.size()) >= GameConfig::NUMBER_SONG_LAST_UNLOCK)
        ids.erase(ids.begin());
    std::string text;
    for (const std::string& id : ids)
        text += id + ",";
    setListLastSongsUnlock(text += songId);
}

int GameStatic::getHighScoreStar(View songId) { return StoredInt(StoredKey("high_score_star_", songId)); }
bool GameStatic::isRemoveAds() { return StoredInt("remove_ads") > 0; }
void GameStatic::setRemoveAdsFlag(int value) { StoreAndSave("remove_ads", value); }
void GameStatic::setSongInfo(View songId, View json) { StoreAndSave(StoredKey("song_info_", songId), json); }

// Text that can't be parsed, or that holds something other than an object, gives a default Json
// value instead of an error.
Json GameStatic::getSongInfo(View songId)
{
    Result<Json> info = Json::Parse(StoredSettings().ViewText(StoredKey("song_info_", songId)));
    return info && info->IsObject() ? std::move(*info) : Json();
}

// Uses the same constant as the next key, but after the song id. Only this order keeps the two
// modes apart.
std::string GameStatic::MakeKeyForTwoJivlerMode(View songId) { return Key(songId, PREFIX_TWO_JIVLER); }
std::string GameStatic::MakeKeyForBrindleMode(View songId) { return Key(PREFIX_TWO_JIVLER, songId); }
std::string GameStatic::MakeKeyForShottingGameMode(View songId) { return Key(PREFIX_SHOTTING_GAME, songId); }
std::string GameStatic::MakeKeyForCharacterTestMode(View songId, View variant)
{
    return Key(PREFIX_CHARACTER_TEST, variant, "-", songId);
}

std::vector<std::string> GameStatic::getListSongsExtra() { return ReadIds("list_song_extra_id"); }
void GameStatic::setListSongsExtra(View songIds) { StoreAndSave("list_song_extra_id", songIds); }

void GameStatic::addSongExtra(View songId)
{
    std::string ids = StoredText("list_song_extra_id");
    // The first id gets no comma before it, because ReadIds splits at commas: "s1" becomes
    // "s1,s2".
    setListSongsExtra(ids.empty() ? std::string(songId) : ids + "," + std::string(songId));
    StoredSettings().SetInt("recent_add_new_songs", 1);
}

void GameStatic::SetRecentAddNewSongsFlag(int value) { StoreAndSave("recent_add_new_songs", value); }
// A stored version also covers the earlier ones: with 3 stored, this is true for 2 and 3 but false
// for 4.
bool GameStatic::isSetupStatusListSong(int version) { return StoredInt("setup_song_data_version") >= version; }
void GameStatic::setupStatusListSong(int version) { StoreAndSave("setup_song_data_version", version); }
// Only the value 1 means banned, whereas isRemoveAds accepts any positive number.
bool GameStatic::isBanned() { return StoredInt("is_banned") == 1; }
void GameStatic::setBannedStatus(int value) { StoreAndSave("is_banned", value); }
std::string GameStatic::getSongName(View songId) { return StoredText(StoredKey("song_name_", songId)); }
void GameStatic::setSongName(View songId, View name) { StoreAndSave(StoredKey("song_name_", songId), name); }
std::string GameStatic::getSingerName(View songId) { return StoredText(StoredKey("singer_name_", songId)); }
void GameStatic::setSingerName(View songId, View name) { StoreAndSave(StoredKey("singer_name_", songId), name); }
bool GameStatic::isClickAdsID(int number) { return StoredInt(StoredKey("click_ads_", number)) != 0; }
void GameStatic::setClickAdsID(int number, int value) { StoreAndSave(StoredKey("click_ads_", number), value); }

Json GameStatic::getLogBuyCoinData()
{
    Result<Json> log = Json::Parse(StoredSettings().ViewText("log_buy_coin_data"));
    // The result is a list even if the text is unreadable, so logBuyCoin can add to it without a
    // check.
    return log && log->IsList() ? std::move(*log) : Json::List();
}

void GameStatic::logBuyCoin(View packId, int coinsAdded, int playerCoins, View transactionId)
{
    Json log = getLogBuyCoinData();
    // The reference points into `log`, so the fields set through it are part of what Write
    // returns.
    Json& entry = log.Add(Json::Object());
    entry.Set("pack_id", packId);
    entry.Set("coin_add", coinsAdded);
    entry.Set("player_coin", playerCoins);
    entry.Set("transaction_id", transactionId);
    StoreAndSave("log_buy_coin_data", log.Write());
}

void GameStatic::clearLogBuyCoinData()
{
    StoredSettings().Erase("log_buy_coin_data");
    StoredSettings().Save();
}

} // namespace rvx

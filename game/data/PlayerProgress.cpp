// The part of PlayerDataPrefs for songs, scores, weeks, unlocks and events.
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

/// The text before and after an id in older keys, which didn't contain the name of the mode.
struct OldKeyFormat {
    // The old key is the kind of value, `before`, the id and `after`, without separators of its
    // own.
    GameMode mode;
    std::string_view before, after;
};

// The two lists differ because older versions used different keys for songs and for scores.
constexpr OldKeyFormat OldSongForms[] = {{GameMode::BrindleFreePlay, "-2jivler", ""},
                                         {GameMode::FreePlayShottingGame, "shotting-", ""},
                                         {GameMode::CharacterTest, "ctest--", ""},
                                         {GameMode::TwoJivler, "", "-2jivler"}};
// For TwoJivler, the song "abc" was unlocked under "unlock_song_abc-2jivler", but its score lies
// under "high_score_-2jivlerabc". BrindleFreePlay has the same form for scores, so both modes find
// the same old score.
constexpr OldKeyFormat OldScoreForms[] = {{GameMode::BrindleFreePlay, "-2jivler", ""},
                                          {GameMode::FreePlayShottingGame, "shotting-", ""},
                                          {GameMode::CharacterTest, "ctest-", ""},
                                          {GameMode::StoryModeNoteUp, "note-up", ""},
                                          {GameMode::TwoJivler, "-2jivler", ""}};

// Reads the value that an older version stored. Missing modes in `forms` are no error: they used
// the plain key.
int ReadOldForm(std::string_view kind, const auto& forms, GameMode mode, std::string_view id)
{
    for (const OldKeyFormat& form : forms)
        if (form.mode == mode)
            return StoredInt(StoredKey(kind, form.before, id, form.after));
    // For example "unlock_song_abc". All modes without an entry share this key, so one old unlock
    // counts in each of them.
    return StoredInt(StoredKey(kind, id));
}

int ReadNewOrOld(std::string_view kind, const auto& forms, GameMode mode, std::string_view id)
{
    // Takes the larger value and doesn't add them: 3 watched advertisements under the old key and
    // 5 under the new one give 5. The setters write only the new key, so an old value stays in
    // force until a larger one is stored; storing 0 doesn't undo an old unlock.
    return std::max(StoredInt(StoredKey(kind, mode, "_", id)), ReadOldForm(kind, forms, mode, id));
}

/// The version of the format in which best scores are stored. In version 1, events had their own best scores, and in
/// version 2 songs with rising notes.
constexpr int FormOfScores = 3;

bool AreAdsFree() { return GameConfig::NUMBER_ADS_TO_UNLOCK_SONG <= 0; }

bool HasUnlock(GameMode mode, std::string_view songId)
{
    return ReadNewOrOld("unlock_song_", OldSongForms, mode, songId) > 0;
}

int ReadCharacterTest(std::string_view kind, std::string_view songId, std::string_view characterId)
{
    // The character comes before the song in both forms. The old form has hyphens where the new
    // one has underscores. The setters for character tests must build the first form exactly.
    return std::max(StoredInt(StoredKey(kind, GameMode::CharacterTest, "_", characterId, "_", songId)),
                    StoredInt(StoredKey(kind, "ctest-", characterId, "-", songId)));
}

} // namespace

bool PlayerDataPrefs::IsSongUnlocked(GameMode mode, View songId, int unlockType)
{
    // Songs of other types need a stored unlock even while advertisements are free.
    bool costsOnlyAds = unlockType == 0 || unlockType == 1;
    return (costsOnlyAds && AreAdsFree()) || HasUnlock(mode, songId);
}
// Doesn't know how the song is unlocked. While advertisements are free, it returns true for every
// id, even where IsSongUnlocked would return false because of the type.
bool PlayerDataPrefs::IsSongIdUnlocked(GameMode mode, View songId) { return AreAdsFree() || HasUnlock(mode, songId); }
void PlayerDataPrefs::SetSongUnlocked(GameMode mode, View songId, int value)
{
    StoreAndSave(StoredKey("unlock_song_", mode, "_", songId), value);
}

int PlayerDataPrefs::GetSongAdsUnlock(GameMode mode, View songId)
{
    // Limited after the comparison of both keys, so that a damaged count from either version is
    // caught in one place.
    return ClampCounter(ReadNewOrOld("ads_song_", OldSongForms, mode, songId));
}
void PlayerDataPrefs::SetSongAdsUnlock(GameMode mode, View songId, int value)
{
    StoreAndSave(StoredKey("ads_song_", mode, "_", songId), value);
}

bool PlayerDataPrefs::IsCharacterTestSongUnlocked(View songId, View characterId)
{
    // The type isn't known here either, so free advertisements unlock all songs of the character
    // test.
    return AreAdsFree() || ReadCharacterTest("unlock_song_", songId, characterId) > 0;
}
void PlayerDataPrefs::SetCharacterTestSongUnlocked(View songId, View characterId, int value)
{
    StoreAndSave(StoredKey("unlock_song_", GameMode::CharacterTest, "_", characterId, "_", songId), value);
}
int PlayerDataPrefs::GetCharacterTestSongAdsUnlock(View songId, View characterId)
{
    return ClampCounter(ReadCharacterTest("ads_song_", songId, characterId));
}
void PlayerDataPrefs::SetCharacterTestSongAdsUnlock(View songId, View characterId, int value)
{
    StoreAndSave(StoredKey("ads_song_", GameMode::CharacterTest, "_", characterId, "_", songId), value);
}

/// Checks the keys of all modes, because earlier versions stored favourites for each mode.
bool PlayerDataPrefs::IsFavoriteSong(View songId)
{
    for (int mode = 0; mode < GameModeCount; ++mode)
        if (StoredInt(StoredKey("favorite_song_", GameMode(mode), "_", songId)) > 0)
            return true;
    return false;
}
void PlayerDataPrefs::SetFavoriteSong(View songId, int value)
{
    // All modes are erased first, because IsFavoriteSong accepts a positive value under any of
    // them. Otherwise, a favourite from an earlier version would survive its removal.
    for (int mode = 0; mode < GameModeCount; ++mode)
        engine::StoredSettings().Erase(StoredKey("favorite_song_", GameMode(mode), "_", songId));
    // FreePlay merely serves as the one mode under which the favourite is kept from now on.
    StoreAndSave(StoredKey("favorite_song_", GameMode::FreePlay, "_", songId), value);
}

bool PlayerDataPrefs::IsSongOptionUnlocked(GameMode mode, View songId)
{
    // A song without a stored value follows the configuration, so a changed default also affects
    // existing players. A stored 0 keeps it locked.
    return StoredInt(StoredKey("SongOption-", mode, "-", songId), GameConfig::UNLOCK_CUSTOM_SONG_OPTION_DEFAULT) > 0;
}
void PlayerDataPrefs::SetSongOptionUnlocked(GameMode mode, View songId, int value)
{
    Store(StoredKey("SongOption-", mode, "-", songId), value);
}

std::string PlayerDataPrefs::GetLastLevel(GameMode mode) { return StoredText(StoredKey("last-level-", mode)); }
void PlayerDataPrefs::SetLastLevel(GameMode mode, View songId) { Store(StoredKey("last-level-", mode), songId); }

std::vector<std::string> PlayerDataPrefs::GetRecordedList(View songId)
{
    std::string_view ids = StoredSettings().ViewText(StoredKey("ListRecorded_", songId));
    // Handles empty text here, so that a song without recordings has an empty list and not one
    // with an empty id.
    return ids.empty() ? std::vector<std::string>() : Split(ids, ",");
}
void PlayerDataPrefs::SetRecordedList(View songId, const std::vector<std::string>& ids)
{
    std::string joined;
    // Empty ids are left out: "a", "" and "b" become "a,b". An id must not contain a comma,
    // because GetRecordedList would split it.
    for (const std::string& id : ids)
        if (!id.empty())
            joined += (joined.empty() ? "" : ",") + id;
    // Saves at once, because the files that the list names exist already.
    StoreAndSave(StoredKey("ListRecorded_", songId), joined);
}

int PlayerDataPrefs::GetHighScore(GameMode mode, View scoreKey)
{
    return ReadNewOrOld("high_score_", OldScoreForms, mode, scoreKey);
}

bool PlayerDataPrefs::WasSung(View songId)
{
    // GetHighScore also looks at the old keys, so a song that was only sung in an older version
    // counts too.
    for (int mode = 0; mode < GameModeCount; ++mode)
        if (GetHighScore(GameMode(mode), songId) > 0)
            return true;
    return false;
}
bool PlayerDataPrefs::TrySetHighScore(GameMode mode, View scoreKey, int score)
{
    // An equal score is no new best: with 500 stored, 500 is refused and 501 accepted. The
    // comparison includes the old key, so a lower score can't be stored over a better one from an
    // older version.
    if (GetHighScore(mode, scoreKey) >= score)
        return false;
    StoreAndSave(StoredKey("high_score_", mode, "_", scoreKey), score);
    return true;
}
void PlayerDataPrefs::SetPostedHighScore(GameMode mode, View scoreKey, int score)
{
    // OwnerOf gives this key to Device, so backups contain the best score but not the note that it
    // was posted.
    Store(StoredKey("post_high_score_", mode, "_", scoreKey), score);
}
bool PlayerDataPrefs::IsHighScorePosted(GameMode mode, View scoreKey, int score)
{
    // A higher posted score covers lower ones: after 900 was posted, 700 counts as posted, but
    // 1000 doesn't.
    return StoredInt(StoredKey("post_high_score_", mode, "_", scoreKey)) >= score;
}

int PlayerDataPrefs::GetRating(View songId, Difficulty difficulty, GameMode mode)
{
    // Looks for no older form of the key, unlike GetHighScore.
    return StoredInt(StoredKey("Rating_", mode, "_", songId, "_", difficulty));
}
bool PlayerDataPrefs::TrySetRating(View songId, Difficulty difficulty, int rating, GameMode mode)
{
    int stored = GetRating(songId, difficulty, mode);
    // 0 means that there is no rating yet, so the first one is stored whatever it is. After that,
    // only a better one replaces it: with 3 stored, 3 is refused and 4 accepted.
    if (stored != 0 && stored >= rating)
        return false;
    StoreAndSave(StoredKey("Rating_", mode, "_", songId, "_", difficulty), rating);
    return true;
}

// A 1 or 2 left by an earlier format counts as not converted, so the scores are due for conversion
// again.
bool PlayerDataPrefs::IsHighScoreConverted() { return StoredInt("IsConvertHighScoreOldToNew") >= FormOfScores; }
void PlayerDataPrefs::SetHighScoreConverted(int value)
{
    // Takes a flag but stores the version, so that raising FormOfScores makes earlier conversions
    // count as outdated.
    Store("IsConvertHighScoreOldToNew", value > 0 ? FormOfScores : 0);
}

bool PlayerDataPrefs::IsWeekUnlocked(GameMode mode, View weekId)
{
    // The week stands before the mode here, the other way round than in the keys of songs.
    return StoredInt(StoredKey("WeekUnlock-", weekId, "-", mode)) > 0;
}
void PlayerDataPrefs::SetWeekUnlocked(GameMode mode, View weekId, int value)
{
    Store(StoredKey("WeekUnlock-", weekId, "-", mode), value);
}
bool PlayerDataPrefs::IsWeekComplete(GameMode mode, View weekId)
{
    // OwnerOf treats this key as Progress but "WeekUnlock-" as Game, so web pages may read which
    // weeks are complete, but not which are unlocked.
    return StoredInt(StoredKey("WeekComplete-", weekId, "-", mode)) > 0;
}
void PlayerDataPrefs::SetWeekComplete(GameMode mode, View weekId, int value)
{
    Store(StoredKey("WeekComplete-", weekId, "-", mode), value);
}

int PlayerDataPrefs::GetModPinStatus(GameMode mode, View modId)
{
    // Keys with "ModPin" belong to the player, so web pages may change this position. Callers
    // can't assume that positions are unique or without gaps.
    return StoredInt(StoredKey("ModPinStatus_", mode, "_", modId));
}
void PlayerDataPrefs::SetModPinStatus(GameMode mode, View modId, int value)
{
    Store(StoredKey("ModPinStatus_", mode, "_", modId), value);
}
int PlayerDataPrefs::GetModPinnedIndex(GameMode mode)
{
    return ClampCounter(StoredInt(StoredKey("ModPinnedIndex_", mode)));
}
void PlayerDataPrefs::SetModPinnedIndex(GameMode mode, int value) { Store(StoredKey("ModPinnedIndex_", mode), value); }

bool PlayerDataPrefs::IsCharacterUnlocked(View characterId)
{
    // Not the same flag as IsUnlockFlagSet with an empty prefix, which reads "UnlockCharacter" and
    // the id. Setting one doesn't set the other.
    return StoredInt(StoredKey("unlock_char_", characterId)) > 0;
}
void PlayerDataPrefs::SetCharacterUnlocked(View characterId, int value)
{
    StoreAndSave(StoredKey("unlock_char_", characterId), value);
}

bool PlayerDataPrefs::IsUnlockFlagSet(View prefix, View itemId)
{
    // The prefix keeps equal ids of different collections apart: "GF-UnlockCharacter5" and
    // "OP-UnlockCharacter5" are two flags.
    return StoredInt(StoredKey(prefix, "UnlockCharacter", itemId)) > 0;
}
void PlayerDataPrefs::SetUnlockFlag(View prefix, View itemId, int value)
{
    Store(StoredKey(prefix, "UnlockCharacter", itemId), value);
}

int PlayerDataPrefs::GetLoginDay(View bonusId) { return ClampCounter(StoredInt(StoredKey("login-day-", bonusId))); }
void PlayerDataPrefs::SetLoginDay(View bonusId, int value) { Store(StoredKey("login-day-", bonusId), value); }
bool PlayerDataPrefs::IsLoginBonusRewardClaimed(View bonusId, int day)
{
    // Each day has a flag of its own, as in "login-bonus-claimed-reward-spring-3", so claiming day
    // 3 says nothing about day 2. SetLoginDay leaves these flags as they are.
    return StoredInt(StoredKey("login-bonus-claimed-reward-", bonusId, "-", day)) > 0;
}
void PlayerDataPrefs::SetLoginBonusRewardClaimed(View bonusId, int day, int value)
{
    Store(StoredKey("login-bonus-claimed-reward-", bonusId, "-", day), value);
}
DateTime PlayerDataPrefs::GetLastLoginDate() { return StoredDate("last-time-login"); }
void PlayerDataPrefs::SetLastLoginDate(View date) { Store("last-time-login", date); }

bool PlayerDataPrefs::IsEventRewardReceived(View eventId, View weekId)
{
    // The event is part of the key, so the same week can give its reward again in another event.
    return StoredInt(StoredKey("EventRewardReceived-", eventId, "-", weekId)) > 0;
}
void PlayerDataPrefs::SetEventRewardReceived(View eventId, View weekId, int value)
{
    Store(StoredKey("EventRewardReceived-", eventId, "-", weekId), value);
}

} // namespace rvx

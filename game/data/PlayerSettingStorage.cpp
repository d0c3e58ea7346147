/*
 * Keeps player choices, download times and unlocked weeks as single values in the stored settings.
 * Pairs of a key and a default describe the looks in use, so a getter and its HasCustom
 * counterpart follow one rule. Download times are written as text and read back as an age in
 * hours, which the expiry checks compare with limits from GameConfig. Week keys contain the
 * current event's id, so the same call reads another value when the event changes.
 */
#include "game/data/PlayerSettingStorage.h"

#include "engine/base/Hash.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "game/data/Age.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/StoredKey.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

constexpr const char* Anonymous = "Anonymous";
constexpr const char* AvatarKey = "PlayerAvatarIdKey";

// Pairs a settings key with the id that applies when nothing is stored. It holds bare pointers, so
// both must point to text that outlives it, such as literals.
struct InUse {
    const char *key, *usual;

    std::string Id() const
    {
        std::string chosen = StoredText(key, usual);
        return chosen.empty() ? usual : chosen; // testers can clear a choice
    }
    // Compares the text, not the pointers. A player who explicitly picks "default-bf" therefore
    // counts as having no custom boyfriend.
    bool IsCustom() const { return Id() != usual; }
};

// Saved choices are found by these exact keys, so renaming one would reset that choice to its
// default. The keys of maps, notes and effects end in "InUseCharacter" too.
constexpr InUse Boyfriend{"InUseCharacter", PlayerSettingStorage::DefaultBoyfriendId};
constexpr InUse Girlfriend{"GF-InUseCharacter", PlayerSettingStorage::DefaultGirlfriendId};
constexpr InUse Opponent{"OP-InUseCharacter", PlayerSettingStorage::DefaultOpponentId};
constexpr InUse Map{"MAP-InUseCharacter", PlayerSettingStorage::DefaultMapId};
constexpr InUse Note{"NOTE-InUseCharacter", PlayerSettingStorage::DefaultNoteId};
constexpr InUse HealthBar{"healthbar-InUseCharacter", PlayerSettingStorage::DefaultHealthBarId};
constexpr InUse TouchEffect{"toucheffect-InUseCharacter", PlayerSettingStorage::DefaultTouchEffectId};
constexpr InUse ComboText{"combotext-InUseCharacter", PlayerSettingStorage::DefaultComboTextId};
constexpr InUse ComboTextEachTurn{"combotexteachturn-InUseCharacter", PlayerSettingStorage::DefaultComboTextEachTurnId};
constexpr InUse CountDown{"countdown-InUseCharacter", PlayerSettingStorage::DefaultCountDownId};

/// The time at which something was downloaded.
struct Stamp {
    StoredKey key;

    // Time() must read the same form that is written here, or each saved time would count as
    // unreadable.
    void Save(DateTime time) const { Store(key, time.Write(DateForm::Stamp)); }
    // Checks only that some text is stored, so it is true even for text that Time() can't parse.
    bool Exists() const { return !StoredSettings().ViewText(key).empty(); }
    std::optional<DateTime> Time() const { return DateTime::Read(StoredSettings().ViewText(key), DateForm::Stamp); }
    double AgeInHours() const { return HoursSince(Time(), LocalNow()); }
};

// Empty outside a level, which leaves the week keys without an event part.
std::string_view EventId() { return ILevelState::current ? ILevelState::current->EventId() : std::string_view(); }
struct WeekKey : StoredKey {
    WeekKey() : StoredKey(EventId(), "current-week-unlock") {}
};
struct NoteUpWeekKey : StoredKey {
    // The event id stands in the middle here but in front in WeekKey. Existing progress depends on
    // both orders.
    NoteUpWeekKey() : StoredKey("current-week-unlock_", EventId(), "note-up") {}
};

} // namespace

bool PlayerSettingStorage::MayStandInName(char letter)
{
    // Comparing ranges keeps the result independent of the locale and refuses the bytes of
    // accented letters in UTF-8.
    return letter == ' ' || (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 'A' && letter <= 'Z');
}

bool PlayerSettingStorage::IsPlayerName(std::string_view name)
{
    // The size counts bytes, which equals characters because only ASCII passes. "Ann B" is
    // accepted, "Ann" is too short, and "Anna " fails because trimming changes it.
    return name.size() >= ShortestName && name.size() <= LongestName && std::ranges::all_of(name, MayStandInName) &&
           Trim(name) == name; // a name of spaces would be an empty row on boards
}

std::string PlayerSettingStorage::GetPlayerName() const { return GetValue(NameKey, Anonymous); }
// Stores the text without applying IsPlayerName, so callers must check typed names first.
void PlayerSettingStorage::SetPlayerName(std::string_view name) { StoreAndSave(NameKey, name); }
bool PlayerSettingStorage::HasPlayerName() const { return GetPlayerName() != Anonymous; }
std::string PlayerSettingStorage::GetAvatarId() const { return GetValue(AvatarKey, ""); }
void PlayerSettingStorage::SetAvatarId(std::string_view id) { StoreAndSave(AvatarKey, id); }
// The index has its own key; setting it leaves the avatar id alone, and the other way round.
int PlayerSettingStorage::GetAvatarIndex() const { return GetValue("PlayerAvatarKey", 0); }
void PlayerSettingStorage::SetAvatarIndex(int index) { SetValue("PlayerAvatarKey", index); }

// Not const, because the first call writes the new id. Later calls return the stored one, so
// backups keep the same id as long as the settings survive.
std::string PlayerSettingStorage::GetBackupDataId()
{
    std::string id = GetValue(BackupDataIdKey, "");
    if (id.empty()) {
        id = NewUuid();
        SetValue(BackupDataIdKey, id);
        StoredSettings().Save(); // a backup may be sent with this id in a moment
    }
    return id;
}

std::string PlayerSettingStorage::GetInUseBoyfriendId() const { return Boyfriend.Id(); }
std::string PlayerSettingStorage::GetInUseGirlfriendId() const { return Girlfriend.Id(); }
std::string PlayerSettingStorage::GetInUseOpponentId() const { return Opponent.Id(); }
std::string PlayerSettingStorage::GetInUseMapId() const { return Map.Id(); }
std::string PlayerSettingStorage::GetInUseNoteId() const { return Note.Id(); }
std::string PlayerSettingStorage::GetInUseHealthBarId() const { return HealthBar.Id(); }
std::string PlayerSettingStorage::GetInUseTouchEffectId() const { return TouchEffect.Id(); }
std::string PlayerSettingStorage::GetInUseComboTextId() const { return ComboText.Id(); }
std::string PlayerSettingStorage::GetInUseComboTextEachTurnId() const { return ComboTextEachTurn.Id(); }
std::string PlayerSettingStorage::GetInUseCountDownId() const { return CountDown.Id(); }

bool PlayerSettingStorage::HasCustomBoyfriend() const { return Boyfriend.IsCustom(); }
bool PlayerSettingStorage::HasCustomGirlfriend() const { return Girlfriend.IsCustom(); }
bool PlayerSettingStorage::HasCustomOpponent() const { return Opponent.IsCustom(); }
bool PlayerSettingStorage::HasCustomNote() const { return Note.IsCustom(); }
bool PlayerSettingStorage::HasCustomHealthBar() const { return HealthBar.IsCustom(); }
bool PlayerSettingStorage::HasCustomTouchEffect() const { return TouchEffect.IsCustom(); }
bool PlayerSettingStorage::HasCustomComboText() const { return ComboText.IsCustom(); }
bool PlayerSettingStorage::HasCustomComboTextEachTurn() const { return ComboTextEachTurn.IsCustom(); }
bool PlayerSettingStorage::HasCustomCountDown() const { return CountDown.IsCustom(); }

void PlayerSettingStorage::ClearInUseCharacters()
{
    // Deleting the keys, instead of storing the defaults, makes Id() fall back to whatever default
    // the running release has. Notes, effects and the map keep their choices.
    for (const InUse& character : {Boyfriend, Opponent, Girlfriend})
        DeleteKey(character.key);
}
void PlayerSettingStorage::ClearInUseMapId() { DeleteKey(Map.key); }

// Saving, checking and clearing all get their key from these functions, so they can't drift apart.
static Stamp SongData() { return {StoredKey("CachedSongDataKey")}; }
static Stamp SongDataAds() { return {StoredKey("CachedSongDataAdsKey")}; }
static Stamp SongAsset(std::string_view songId) { return {StoredKey("SongAssetKey_", songId)}; }

void PlayerSettingStorage::SaveSongDataCachedTime(DateTime time) { SongData().Save(time); }
void PlayerSettingStorage::SaveSongDataAdsCachedTime(DateTime time) { SongDataAds().Save(time); }
bool PlayerSettingStorage::IsSongDataCacheExpired() const
{
    // The limit itself is still fresh: with a limit of 24, an age of 24.0 hours isn't expired but
    // 24.1 is.
    return SongData().AgeInHours() > GameConfig::NUM_HOUR_EXPIRE_SONGDATA;
}
bool PlayerSettingStorage::IsSongDataAdsCacheExpired() const
{
    return SongDataAds().AgeInHours() > GameConfig::NUM_HOUR_EXPIRE_SONGDATA_ADS;
}

void PlayerSettingStorage::SaveSongAssetTime(std::string_view songId, DateTime time) { SongAsset(songId).Save(time); }
void PlayerSettingStorage::ClearSongAssetTime(std::string_view songId) { DeleteKey(SongAsset(songId).key); }
/// Expired songs are deleted. A time in the near future doesn't count as expired, because local time moves back on
/// journeys and in autumn, and the newest songs would be lost. A time further ahead comes from a wrong clock and would
/// keep the song for years, so it is replaced by the current time.
bool PlayerSettingStorage::IsSongAssetExpired(std::string_view songId) const
{
    Stamp stamp = SongAsset(songId);
    // This must come before the next check, which would report a far future time as fresh on each
    // call. Although the method is const, it rewrites the stored time here. The stamp holds only
    // the key, so the reads below see the new time.
    if (stamp.Time() && IsFarAhead(*stamp.Time(), LocalNow()))
        stamp.Save(LocalNow());
    // An empty optional compares less than any time, so unreadable text passes this check, counts
    // as long ago and ends up expired. A song without a stamp returns here.
    if (!stamp.Exists() || stamp.Time() > LocalNow())
        return false;
    double hours = stamp.AgeInHours();
    int limit = GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA;
    DebugLog::Log("IsSongAssetExpired  {} : {} - {}", songId, hours, limit);
    return hours > limit;
}

// Gives 0 if no week is stored. The key is built anew in each call, so the level state must
// already belong to the wanted event.
int PlayerSettingStorage::GetCurrentWeekUnlock() const { return GetValue(WeekKey(), 0); }
// Overwrites the stored week even with a lower one; a caller that wants only progress must compare
// first.
void PlayerSettingStorage::SetCurrentWeekUnlock(int week) { SetValue(WeekKey(), week); }
int PlayerSettingStorage::GetNoteUpCurrentWeekUnlock() const { return GetValue(NoteUpWeekKey(), 0); }
void PlayerSettingStorage::SetNoteUpCurrentWeekUnlock(int week) { SetValue(NoteUpWeekKey(), week); }

} // namespace rvx

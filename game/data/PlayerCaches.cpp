// The part of PlayerDataPrefs for choices, cached answers of servers, and switches of testers.
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredAnswer.h"
#include "game/data/StoredKey.h"

#include <utility>

namespace rvx {

using namespace engine;

namespace {

// The name is read from the configuration at each call and becomes part of the keys below. When
// another table is configured, the values stored for the previous one are not found under the new
// keys, and so aren't mixed with it.
const std::string& PPTable() { return GameConfig::PP_RANKING_TABLE_KEY; }
const std::string& PlayerTable() { return GameConfig::PLAYER_INFO_TABLE_KEY; }

// Red, green, blue: GetNoteColor and SetNoteColor rely on this order. All three contain
// "NOTE-Color-", by which OwnerOf gives them to the player.
constexpr std::string_view ColorKeys[] = {"NOTE-Color-R-", "NOTE-Color-G-", "NOTE-Color-B-"};

float ReadChannel(std::string_view kind, std::string_view colorKey, int slot)
{
    // Slot 0 has no number in its key: for "neon_3", red is stored as "NOTE-Color-R-neon_3" in
    // slot 0 and as "NOTE-Color-R-neon_3_1" in slot 1. A channel that was never stored is 1, so an
    // untouched colour is white.
    return slot == 0 ? StoredSettings().GetFloat(StoredKey(kind, colorKey), 1)
                     : StoredSettings().GetFloat(StoredKey(kind, colorKey, "_", slot), 1);
}
void WriteChannel(std::string_view kind, std::string_view colorKey, int slot, float value)
{
    // Must build the same keys as ReadChannel, or a chosen colour would be read back as white.
    if (slot == 0)
        StoredSettings().SetFloat(StoredKey(kind, colorKey), value);
    else
        StoredSettings().SetFloat(StoredKey(kind, colorKey, "_", slot), value);
}

} // namespace

bool PlayerDataPrefs::IsPlayRandomMusic() { return StoredInt("IsPlayRandomMusic") > 0; }
void PlayerDataPrefs::SetPlayRandomMusic(int value) { Store("IsPlayRandomMusic", value); }
// A player who has never chosen gets 2, the repetition of the list.
int PlayerDataPrefs::GetPlayRepeatMusicType() { return StoredInt("PlayRepeatMusicType", 2); }
void PlayerDataPrefs::SetPlayRepeatMusicType(int value) { Store("PlayRepeatMusicType", value); }

int PlayerDataPrefs::GetNoteColorSlot(View noteThemeId)
{
    // The key holds the theme without a lane, so one choice applies to all lanes of the theme.
    return StoredInt(StoredKey("NOTE-Color-Slot-", noteThemeId));
}
void PlayerDataPrefs::SetNoteColorSlot(View noteThemeId, int value)
{
    Store(StoredKey("NOTE-Color-Slot-", noteThemeId), value);
}

Color PlayerDataPrefs::GetNoteColor(View colorKey, int slot)
{
    if (slot == -1) {
        // Cuts the lane off at the last underscore, because the id of a theme may contain
        // underscores itself: "my_theme_3" becomes "my_theme". Without an underscore, or with one
        // only at the start, the whole key is taken as the theme.
        size_t end = colorKey.rfind('_');
        bool hasLane = end != View::npos && end > 0;
        slot = GetNoteColorSlot(hasLane ? colorKey.substr(0, end) : colorKey);
    }
    // Opacity isn't stored, so it is always 1 here, whatever SetNoteColor was given.
    return {ReadChannel(ColorKeys[0], colorKey, slot), ReadChannel(ColorKeys[1], colorKey, slot),
            ReadChannel(ColorKeys[2], colorKey, slot), 1};
}
// Doesn't look up the selected slot as GetNoteColor does for -1. The caller has to pass the number
// of a real slot.
void PlayerDataPrefs::SetNoteColor(View colorKey, Color color, int slot)
{
    WriteChannel(ColorKeys[0], colorKey, slot, color.r);
    WriteChannel(ColorKeys[1], colorKey, slot, color.g);
    WriteChannel(ColorKeys[2], colorKey, slot, color.b);
}

// The default is passed as a function, so that this static object doesn't need a copy of a
// configuration string that may be initialised after it.
const StoredTextValue PlayerDataPrefs::currentGunId{"current_gun_id", [] { return GameConfig::DEFAULT_GUN_ID; }};
std::string PlayerDataPrefs::GetCurrentGunId() { return currentGunId; }
// Assigning to a const object works because the assignment changes the stored setting and not the
// object.
void PlayerDataPrefs::SetCurrentGunId(View id) { currentGunId = id; }

std::string PlayerDataPrefs::GetSongDataUrlDownloaded() { return StoredText("SongDataUrlDownloaded"); }
void PlayerDataPrefs::SetSongDataUrlDownloaded(View url) { Store("SongDataUrlDownloaded", url); }
std::string PlayerDataPrefs::GetSongDataAdsUrlDownloaded() { return StoredText("SongDataAdsUrlDownloaded"); }
void PlayerDataPrefs::SetSongDataAdsUrlDownloaded(View url) { Store("SongDataAdsUrlDownloaded", url); }
std::string PlayerDataPrefs::GetCountryCode() { return StoredText("country_code"); }
void PlayerDataPrefs::SetCountryCode(View code) { Store("country_code", code); }

bool PlayerDataPrefs::IsSameAppVersionAsLastRun()
{
    if (StoredSettings().ViewText("LogCurrentEngineVersion") == GameConfig::GAME_VERSION_STR)
        return true;
    // From here on, a second call in the same run returns true. Whoever needs the answer more than
    // once must keep that of the first call.
    Store("LogCurrentEngineVersion", GameConfig::GAME_VERSION_STR);
    return false;
}

std::string PlayerDataPrefs::GetPlayerPPList() { return StoredText(StoredKey("listPlayerPP_", PPTable())); }
// This list is saved at once. The leaderboards below go through StoreAnswer instead.
void PlayerDataPrefs::SetPlayerPPList(View json) { StoreAndSave(StoredKey("listPlayerPP_", PPTable()), json); }
std::string PlayerDataPrefs::GetTotalPPLeaderboardCache()
{
    return StoredText(StoredKey("ListTotalPPCached_", PPTable()));
}
void PlayerDataPrefs::SetTotalPPLeaderboardCache(View json)
{
    StoreAnswer(StoredKey("ListTotalPPCached_", PPTable()), json);
}
std::string PlayerDataPrefs::GetSongPPLeaderboardCache(View boardKey)
{
    return StoredText(StoredKey("ListSongPPCached_", boardKey));
}
void PlayerDataPrefs::SetSongPPLeaderboardCache(View boardKey, View json)
{
    StoreAnswer(StoredKey("ListSongPPCached_", boardKey), json);
}

// The odd capital T is part of the stored key. With another spelling, existing values wouldn't be
// found.
int PlayerDataPrefs::GetTotalPPAllTimeCloud() { return StoredInt(StoredKey("ToTalPPAllTimeCloud", PlayerTable())); }
void PlayerDataPrefs::SetTotalPPAllTimeCloud(int value)
{
    Store(StoredKey("ToTalPPAllTimeCloud", PlayerTable()), value);
}
int PlayerDataPrefs::GetMaxPPOfSongCloud() { return StoredInt(StoredKey("MaxPPOfSongCloud", PlayerTable())); }
void PlayerDataPrefs::SetMaxPPOfSongCloud(int value) { Store(StoredKey("MaxPPOfSongCloud", PlayerTable()), value); }
std::string PlayerDataPrefs::GetFavoriteSongCloud()
{
    return StoredText(StoredKey("FavoriteSongCloud", PlayerTable()));
}
void PlayerDataPrefs::SetFavoriteSongCloud(View songId)
{
    Store(StoredKey("FavoriteSongCloud", PlayerTable()), songId);
}
bool PlayerDataPrefs::IsPlayerStatisticsFromPPInfoDone()
{
    return StoredInt("IsGetDataPlayerStatisticsFromPPInfo") > 0;
}
void PlayerDataPrefs::SetPlayerStatisticsFromPPInfoDone(int value)
{
    Store("IsGetDataPlayerStatisticsFromPPInfo", value);
}

void PlayerDataPrefs::SetDebugOffsetTime(View ticks) { Store("debug-offset-time", ticks); }
int64_t PlayerDataPrefs::GetDebugOffsetTicks()
{
    // Shared by all calls, so that an unreadable offset is reported once in a run and not at each
    // look at the clock.
    static bool isReported = false;
    std::string_view ticks = StoredSettings().ViewText("debug-offset-time");
    std::optional<int64_t> offset = ParseInt64(ticks);
    // The order matters: the flag is set only when there is something to report. An empty text
    // means that no offset was chosen, and gives 0 without a warning.
    if (!offset && !ticks.empty() && !std::exchange(isReported, true))
        LogWarning("the stored offset of the test clock is no number: \"{}\"", ticks);
    return offset.value_or(0);
}

} // namespace rvx

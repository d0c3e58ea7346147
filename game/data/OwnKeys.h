/// Whom a stored setting belongs to: what pages and downloads may do with it, and what a backup takes along.
#pragma once

#include <cstdint>
#include <string_view>

namespace rvx {

enum class KeyOwner : uint8_t {
    Nobody,       ///< the game doesn't know it, or it is an option of this device
    Installation, ///< where it loads from, what its testers have set, the way to its own backup
    Device,       ///< what the game has noted about this device
    Game,         ///< coins, what was bought or unlocked
    Progress,     ///< what the game records of the player: pages may read it
    Player        ///< favourites, colours, the profile: pages may change them
};
KeyOwner OwnerOf(std::string_view key);

bool MayPagesRead(std::string_view key);
bool MayPagesChange(std::string_view key);
/// Whatever is listed at the moment: lists come late, or lack what the player owns.
bool IsInBackup(std::string_view key);
/// Recordings, which lie in files as all that players make, whose saves are those of web games, and the code of a
/// backup, which nobody else can tell, with what lies there.
bool OutlivesProgress(std::string_view key);

/// Whose files and saves are whose: without them one web game opens those of another.
constexpr std::string_view WebGameStatesKey = "web_game_cache_states_v1", WebGamePortsKey = "web_game_ports_v1";
/// The list of the singers of moving pictures that the player has made.
constexpr std::string_view MadeSingersKey = "GifBoyfriends";
/// The parts of the light that the player hasn't finished yet.
constexpr std::string_view LightInWorkKey = "light_in_work";
/// Before the key of a setting: what of it lies in the backup of this device.
constexpr std::string_view MovedKey = "in_backup_";
/// How much web pages have added to the stored settings.
constexpr std::string_view BytesOfPagesKey = "web_pages_bytes";
/// Some values become part of a path. Whoever takes settings from outside asks for each.
bool IsHarmless(std::string_view key, std::string_view value);

} // namespace rvx

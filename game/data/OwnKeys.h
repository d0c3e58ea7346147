/// Finds out who owns a stored setting. The owner decides what web pages and restored backups may do with the setting,
/// and whether backups contain it.
#pragma once

#include <cstdint>
#include <string_view>

namespace rvx {

enum class KeyOwner : uint8_t {
    Nobody,       ///< unknown to the game, or an option of this device
    Installation, ///< the sources of its data, the choices of testers, the id of its backup
    Device,       ///< what the game has stored about this device
    Game,         ///< coins, and what was bought or unlocked
    Progress,     ///< what the player has achieved; web pages may read it
    Score,        ///< best scores without the name of a mode: of web games, or of songs in earlier versions
    Player        ///< favourites, colours, the profile; web pages may change them
};
KeyOwner OwnerOf(std::string_view key);

bool MayPagesRead(std::string_view key);
/// Returns false if the setting is known to belong to the game. Pages can store values under all other names, but such
/// a value only replaces a setting of the game if IsForPages is true. Otherwise, it is stored among those of its page.
bool MayPagesStore(std::string_view key);
/// Also returns false for values that the game can't use, such as a name that the player couldn't have typed. Backups
/// may contain such names, because earlier versions let pages store them.
bool MayPagesStore(std::string_view key, std::string_view value);
bool IsForPages(std::string_view key);
/// Returns true if backups contain the setting. Looks only at the key, because the lists of songs and characters may
/// not be loaded yet, or may lack something that the player owns.
bool IsInBackup(std::string_view key);
/// Returns true if the setting is kept when the player deletes the progress: the lists of recordings and of singers
/// that the player has made, because their files are kept; the data of web games; the id of the backup, because it
/// can't be found again; and the record of what was moved to that backup.
bool OutlivesProgress(std::string_view key);

/// The keys of the settings that store which files and saved games belong to which web game. Without these settings, a
/// web game would open those of another.
constexpr std::string_view WebGameStatesKey = "web_game_cache_states_v1", WebGamePortsKey = "web_game_ports_v1";
/// The ids of the singers that the player has made from GIF pictures.
constexpr std::string_view MadeSingersKey = "GifBoyfriends";
/// The parts of the unfinished singer in the workshop (docs/workshop.md).
constexpr std::string_view LightInWorkKey = "light_in_work";
/// The beginning of the keys under which versions without a ledger remembered what they had moved to this device's
/// backup.
constexpr std::string_view MovedToBackupPrefix = "in_backup_";
/// The beginning of the keys under which web pages store values of their own. The game's id follows.
constexpr std::string_view PageValuePrefix = "web_value_";
/// The beginning of the keys that hold the content of files which couldn't be written (BinaryObjectStore.h).
constexpr std::string_view KeptFilePrefix = "unwritten_file_";
/// The number of bytes that web pages have added to the stored settings.
constexpr std::string_view BytesOfPagesKey = "web_value_bytes";
/// Returns false if the value isn't allowed, because it would become part of a path. To be called for each setting that
/// comes from outside.
bool IsSafeValue(std::string_view key, std::string_view value);

} // namespace rvx

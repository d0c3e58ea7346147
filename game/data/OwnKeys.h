/// Stored settings that only the game itself may read and change: accounts, coins, what was bought or unlocked.
#pragma once

#include <string_view>

namespace rvx {

bool IsOwnKey(std::string_view key);
/// How much web pages have added to the stored settings.
constexpr std::string_view BytesOfPagesKey = "web_pages_bytes";
/// Those among them that belong to this installation and not to the player: where it loads from, what its testers have
/// set, and the way to its own backup.
bool IsKeyOfInstallation(std::string_view key);
/// Some values become part of a path. Whoever takes settings from outside asks for each.
bool IsHarmless(std::string_view key, std::string_view value);

} // namespace rvx

/// The scripts that the web shell runs in pages.
#pragma once

#include <string>
#include <string_view>

namespace rvx {

/// Tells the page how large it is, in pixels, and shrinks one that would end below the banner.
std::string ViewportScript(int width, int height, int bannerHeight);
/// Hands a portal the list of games.
std::string PortalCatalogScript(std::string_view catalogJson);
/// Hands it a command of the game, as the event "zovra-bridge-command".
std::string CommandScript(std::string_view commandJson);
/// Silences the page before it goes. Its value is "shutdown-complete".
extern const char* const ShutdownScript;

} // namespace rvx

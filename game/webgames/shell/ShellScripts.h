/// The scripts that the web shell runs in pages.
#pragma once

#include <string>
#include <string_view>

namespace rvx {

/// Returns a script that tells the page its size in pixels. If there is a banner and the page is too high for the space
/// above it, the script shrinks the page.
std::string ViewportScript(int width, int height, int bannerHeight);
/// Returns a script that passes the list of games to a portal.
std::string PortalCatalogScript(std::string_view catalogJson);
/// Returns a script that sends a command to the page, as the event "zovra-bridge-command".
std::string CommandScript(std::string_view commandJson);
/// Ends the page's scripts and sounds before the page is closed. Its result is "shutdown-complete" if nothing fails.
extern const char* const ShutdownScript;

} // namespace rvx

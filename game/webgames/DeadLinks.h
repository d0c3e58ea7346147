/// Links in web games that lead nowhere.
#pragma once

#include "game/webgames/PlayerActs.h"

#include <string>

namespace rvx {

/// Leads back to the page with the link, and says why. False for one that led there by itself: it would do so again.
bool ReturnFromDeadLink(engine::WebView& page, PlayerActs& acts);
std::string CannotOpenPage();

} // namespace rvx

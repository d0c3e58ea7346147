/// Pages of web games that can't be opened, or have ended.
#pragma once

#include "game/webgames/PlayerActs.h"

#include <string>

namespace rvx {

/// Why the player has to leave after a failed load; "" when he can stay. A link of his that leads nowhere leads back.
std::string WhyToLeave(engine::WebView& page, PlayerActs& deadLinkActs);
std::string CannotOpenPage();

} // namespace rvx

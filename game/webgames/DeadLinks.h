/// Handles pages of web games that can't be opened or have crashed.
#pragma once

#include "game/webgames/PlayerActs.h"

#include <string>

namespace rvx {

/// Returns the reason why the player has to leave after a load, or "" if the player can stay. If the player has
/// followed a broken link, goes back to the page before.
std::string WhyToLeave(engine::WebView& page, PlayerActs& deadLinkActs);
std::string CannotOpenPage();

} // namespace rvx

/// Pages tell when they are touched. After so many times comes an advertisement.
#pragma once

#include "engine/base/Uri.h"
#include "game/webgames/PlayerActs.h"

namespace rvx {

/// Whether a message tells of a touch. Pages can't tap themselves: between two, the player has to act in the page.
bool IsTap(const engine::Uri& message, const engine::WebView& page, PlayerActs& acts);
void CountTap(int& tapCount);

} // namespace rvx

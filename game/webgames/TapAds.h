/// Shows an advertisement after a number of touches, which pages report by messages.
#pragma once

#include "engine/base/Uri.h"
#include "game/webgames/PlayerActs.h"

namespace rvx {

/// Returns true if the message reports a touch. The player must have touched the page or pressed a key since the last
/// report, because pages could send these messages by themselves.
bool IsTap(const engine::Uri& message, const engine::WebView& page, PlayerActs& acts);
void CountTap(int& tapCount);

} // namespace rvx

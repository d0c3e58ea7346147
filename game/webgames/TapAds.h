/// Pages tell when they are touched. After so many times comes an advertisement.
#pragma once

#include "engine/base/Uri.h"
#include "engine/web/WebView.h"

namespace rvx {

/// Whether a message tells of a touch. Pages can't tap themselves: between two, the player has to act in the page.
/// `actsAtTap` remembers the page's count of that.
bool IsTap(const engine::Uri& message, const engine::WebView& page, int& actsAtTap);
void CountTap(int& tapCount);

} // namespace rvx

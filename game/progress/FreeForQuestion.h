/// Tells whether a question or notice may open without a press of the player.
#pragma once

namespace rvx {

/// Returns false while a CommonPopup, a reward, an advertisement or a loading screen is open. A new question would
/// replace an open one and get the answer meant for it. Behind an advertisement or a loading screen, it would still be
/// open on the screen that follows.
bool IsFreeForQuestion();

} // namespace rvx

/// Tells whether an advertisement covers the screen, or is about to.
#pragma once

namespace rvx {

bool IsAdOnScreen();

} // namespace rvx

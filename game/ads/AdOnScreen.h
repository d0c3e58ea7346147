/// Whether an advertisement fills the screen, or is just about to.
#pragma once

namespace rvx {

bool IsAdOnScreen();

} // namespace rvx

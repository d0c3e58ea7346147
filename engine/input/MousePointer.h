/// Shows and hides the mouse pointer.
#pragma once

namespace engine {

void ShowMousePointer(bool isShown);
bool IsMousePointerShown();

} // namespace engine

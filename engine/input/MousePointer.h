/// The picture by which the desktop shows where the mouse is.
#pragma once

namespace engine {

void ShowMousePointer(bool isShown);
bool IsMousePointerShown();

} // namespace engine

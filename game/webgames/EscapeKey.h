/// The Escape key, with which players leave a web game.
#pragma once

namespace rvx {

/// Returns true if Escape was pressed in this frame and is meant for the page. While a dialog or an advertisement
/// covers the page, it isn't, even if the cover has opened too recently to receive the key itself.
bool IsPageEscaped();

} // namespace rvx

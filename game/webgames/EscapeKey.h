/// The player's way out of a web game by key.
#pragma once

namespace rvx {

/// Whether Escape went down and is meant for the page: not while a question or an advertisement lies over it, which may
/// be too new to take the key itself.
bool IsPageEscaped();

} // namespace rvx

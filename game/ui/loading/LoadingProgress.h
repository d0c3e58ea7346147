/// Percentages that rise by themselves, for waits of unknown length.
#pragma once

namespace rvx::LoadingProgress {

/// Returns the percentage for the next frame: mostly the same, sometimes up to five more. It stops at 99, because only
/// the end of the wait is 100.
int Rise(int percent);

} // namespace rvx::LoadingProgress

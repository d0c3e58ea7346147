/// Percentages that rise by themselves while nobody knows how long a wait will be.
#pragma once

namespace rvx::LoadingProgress {

/// One frame further: mostly the same, sometimes up to five more. Stops at 99, since only the end of the wait is 100.
int Rise(int percent);

} // namespace rvx::LoadingProgress

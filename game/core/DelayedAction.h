/// Does something after so many seconds of game time, for as long as the host is active.
///
///     Start(this, DelayedAction::Run(0.5f, [this] { Hide(); }));
#pragma once

#include "engine/object/Routine.h"

namespace rvx::DelayedAction {

/// Never calls it at once, also for 0 seconds.
engine::Routine Run(float time, std::function<void()> func);

} // namespace rvx::DelayedAction

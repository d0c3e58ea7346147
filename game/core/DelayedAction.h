/// Runs a function after a number of seconds of game time, if the host is still active then.
///
///     Start(this, DelayedAction::Run(0.5f, [this] { Hide(); }));
#pragma once

#include "engine/object/Routine.h"

namespace rvx::DelayedAction {

/// The function isn't called at once, even if the time is 0.
engine::Routine Run(float time, std::function<void()> func);

} // namespace rvx::DelayedAction

/*
 * Provides a shared host for routines, and separate hosts that destroy their own object after
 * their one routine.
 */
#include "game/core/RoutineHosts.h"

#include "engine/object/Describe.h"
#include "game/core/DelayedAction.h"

namespace rvx {

using namespace engine;

DESCRIBE(RoutineFunctions) {}
DESCRIBE(RoutineRunnerHost) {}

void RoutineFunctions::PlayAfterTime(float time, std::function<void()> func)
{
    Start(this, DelayedAction::Run(time, std::move(func)));
}

// Otherwise a change of scene would destroy the host together with its routine.
void RoutineRunnerHost::OnCreated() { KeepAcrossScenes(&GetObject()); }

RoutineRef RoutineRunnerHost::ProcessWork(Routine routine)
{
    return Start(this, DestroyWhenComplete(std::move(routine)));
}

Routine RoutineRunnerHost::DestroyWhenComplete(Routine iterationResult)
{
    co_await std::move(iterationResult);
    Destroy(&GetObject());
}

RoutineRef RoutineRunner::Run(Routine routine)
{
    // Each call makes a new object, so the end of one routine doesn't affect another.
    return CreateObject("RoutineRunner")->Add<RoutineRunnerHost>()->ProcessWork(std::move(routine));
}

} // namespace rvx

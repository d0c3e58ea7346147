/// Hosts for routines that outlive the scene, or the object that started them.
#pragma once

#include "engine/object/Routine.h"
#include "game/core/Singleton.h"

namespace rvx {

/// A host that all routines can share: `Start(&RoutineFunctions::Instance(), Blink(button))`. To stop a routine, keep
/// its handle.
class RoutineFunctions : public OldestSingleton<RoutineFunctions> {
public:
    void Describe(engine::Describer&);
    void PlayAfterTime(float time, std::function<void()> func);
};

/// A separate host for one routine. Its object is destroyed when the routine has ended, even if it ended by an error.
class RoutineRunnerHost : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override;

    engine::RoutineRef ProcessWork(engine::Routine routine);
    engine::Routine DestroyWhenComplete(engine::Routine iterationResult);
};

namespace RoutineRunner {
engine::RoutineRef Run(engine::Routine routine);
}

} // namespace rvx

/// Hosts for routines that outlive the scene, or the object that started them.
#pragma once

#include "engine/object/Routine.h"
#include "game/core/Singleton.h"

namespace rvx {

/// One host for everybody: `Start(&RoutineFunctions::Instance(), Blink(button))`. Keep the handle to stop it.
class RoutineFunctions : public OldestSingleton<RoutineFunctions> {
public:
    void Describe(engine::Describer&);
    void PlayAfterTime(float time, std::function<void()> func);
};

/// A host of its own for one routine. Its object goes when the routine has ended, also by an error.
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

/// Stands on the pause panel: plays the song from its start.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class PauseGameUI : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnBtnReplayClick();

private:
    engine::Routine ReplayRoutine();
    engine::RoutineRef replay;
};

} // namespace rvx

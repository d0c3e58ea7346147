/// Stands on the pause panel: plays the song from its start, skips the lesson, and tells who presses lanes with keys
/// which ones.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace rvx {

class PauseGameUI : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> keys;

    void OnEnabled() override;
    void OnBtnReplayClick();
    void OnBtnSkipLessonClick();

private:
    engine::Routine ReplayRoutine();
    engine::RoutineRef replay;
};

} // namespace rvx

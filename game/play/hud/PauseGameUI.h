/// Belongs on the pause menu. Restarts the song, skips the lesson, and shows the keys of the lanes if the player uses
/// keys.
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

/// Loads the stage of the chosen week in advance and plays its music. No screen uses this at present: a stage loads
/// within 0.2 seconds anyway, and its music would put the dancers of the week screen out of step. It is kept when the
/// scene changes.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/chart/Song.h"

#include <functional>
#include <string>

namespace rvx {

class WeekStage : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { ins = this; }

    static inline engine::Ref<WeekStage> ins;

    engine::Ref<engine::Object> mapPreload;
    std::string mapPreloadId; ///< the id of its song
    /// Loads the stage, then calls `done` with true if it was found. Plays its music if `listener` is still running.
    void LoadMapData(engine::Ref<engine::Component> listener, std::function<void(bool)> done);
    void Forget();

private:
    engine::Routine PreloadMap(SongRef song, engine::Ref<engine::Component> listener, std::function<void(bool)> done);
    void PlayMapMusic(engine::Ref<engine::Component> listener) const;

    engine::RoutineRef mapPreloadRoutine;
};

} // namespace rvx

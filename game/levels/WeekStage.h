/// The stage of the chosen week, loaded ahead, and heard. It lives through all scenes. No screen asks for it: a stage
/// is there within 0.2 seconds anyway, and its music would put the week screen's dancers out of step.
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
    std::string mapPreloadId; ///< its song
    /// Its music is heard if this screen is still open then.
    void LoadMapData(engine::Ref<engine::Component> listener, std::function<void(bool)> done);
    void Forget();

private:
    engine::Routine PreloadMap(SongRef song, engine::Ref<engine::Component> listener, std::function<void(bool)> done);
    void PlayMapMusic(engine::Ref<engine::Component> listener) const;

    engine::RoutineRef mapPreloadRoutine;
};

} // namespace rvx

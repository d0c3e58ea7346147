/// The battle's clock: every slot's loop starts with it, and so does each phase.
#pragma once

#include "game/modes/loops/LoopMusicController.h"

namespace rvx {

class MusicBattleController : public LoopMusicController {
public:
    void Describe(engine::Describer&);

    engine::Event<> onBeat;
    std::vector<engine::AudioClipRef> crowd; ///< stamps, claps and hums under all singers: one for each loop, in turn

    void OnStarted() override;

protected:
    bool MustWait() const override { return isPlayerAway || LoopMusicController::MustWait(); }
    void UpdateLoop() override;
    void PlayLayers() override;

private:
    engine::Ref<engine::AudioSource> crowdSource;
};

} // namespace rvx

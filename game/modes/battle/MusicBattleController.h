/// The clock of the music battle. With each of its loops, the layers of all singers start, and so does the next phase.
#pragma once

#include "game/modes/loops/LoopMusicController.h"

namespace rvx {

class MusicBattleController : public LoopMusicController {
public:
    void Describe(engine::Describer&);

    engine::Event<> onBeat;
    /// Stamps, claps and hums that accompany the singers; played in turn, one in each loop.
    std::vector<engine::AudioClipRef> crowd;

    void OnStarted() override;

protected:
    bool MustWait() const override { return isPlayerAway || LoopMusicController::MustWait(); }
    void UpdateLoop() override;
    void PlayLayers() override;

private:
    engine::Ref<engine::AudioSource> crowdSource;
};

} // namespace rvx

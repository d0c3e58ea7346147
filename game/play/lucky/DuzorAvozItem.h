/// The lucky star that falls down the lanes. It changes to a neighbouring lane from time to time, and is caught at the
/// tap area like a note.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/play/lucky/LuckyItem.h"
#include "game/sound/ITickable.h"

namespace rvx {

class DuzorAvozItem : public LuckyItem, public ITickable {
public:
    void Describe(engine::Describer&);

    engine::AudioClipRef activateSoundEff;
    float speedRate = 2;       ///< relative to the speed of the notes
    int numBpmChangeLane = 2;  ///< beats between two changes of lane
    float speedChangeLane = 3; ///< world units a second, when it changes the lane
    float defaultPosY = 10;    ///< height at which it appears

    void Init(std::shared_ptr<LuckyItemInfo> kind) override;
    void OnActivate() override;
    void OnFinishActivating() override;
    void Tick(int bpm) override;

    void OnStarted() override;
    void OnFrame() override;

private:
    void ChangeLane();
    static float LaneX(int lane);

    int currentLane = 0, numBpmPassed = 0;
    float targetPosX = 0;
    engine::Vec3 velocity;
};

} // namespace rvx

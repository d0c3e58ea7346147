/// The lucky star: it falls down the lanes, hops from one to the next, and is caught on the line like a note.
#pragma once

#include "engine/audio/AudioClip.h"
#include "game/play/lucky/LuckyItem.h"
#include "game/sound/ITickable.h"

namespace rvx {

class DuzorAvozItem : public LuckyItem, public ITickable {
public:
    void Describe(engine::Describer&);

    engine::AudioClipRef activateSoundEff;
    float speedRate = 2;       ///< of the notes' speed
    int numBpmChangeLane = 2;  ///< beats between two hops
    float speedChangeLane = 3; ///< world units a second
    float defaultPosY = 10;    ///< where it comes out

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

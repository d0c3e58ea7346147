/// Lets the camera breathe with the singers: a little closer on the beat while somebody sings, still when nobody does.
#pragma once

#include "engine/object/Component.h"
#include "game/sound/ITickable.h"

namespace rvx {

class CameraBreath : public engine::Component, public ITickable {
public:
    void Describe(engine::Describer&);

    float depth = 0.012f; ///< share of the picture's size
    int everyBeats = 2;

    void OnStarted() override;
    void Tick(int bpm) override;

private:
    int beats = 0;
};

} // namespace rvx

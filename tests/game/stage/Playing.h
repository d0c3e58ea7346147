/// A running play, for tests of code that only asks whether there is one.
///
///     const Ref<Object> song = CreateObject("Song");
///     song->Add<Playing>();
#pragma once

#include "engine/object/Component.h"
#include "game/stage/IRunningPlay.h"

namespace test {

class Playing : public engine::Component, public rvx::IRunningPlay {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { current = this; }
    bool IsOpen() const override { return true; }
    engine::Ref<rvx::BPMTick> Beat() const override { return {}; }
    float Accuracy() const override { return 0; }
    float HealthShare() const override { return 0; }
    void ShowSingers() override {}
    void Restart() override {}
};

} // namespace test

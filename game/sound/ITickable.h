/// Whatever moves with the beat. Its object joins a BPMTick.
#pragma once

namespace rvx {

class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick(int bpm) = 0;
};

} // namespace rvx

/// Implemented by components that react to the beat. Their objects must be added to a BPMTick.
#pragma once

namespace rvx {

class ITickable {
public:
    virtual ~ITickable() = default;
    virtual void Tick(int bpm) = 0;
};

} // namespace rvx

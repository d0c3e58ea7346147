/// The play, as far as stages, singers and the choice of songs ask for it. The play enters itself.
///
///     if (IRunningPlay* play = IRunningPlay::Get())
///         play->ShowSingers();
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

class BPMTick;

class IRunningPlay {
public:
    virtual ~IRunningPlay() = default;
    virtual bool IsOpen() const = 0; ///< the others may only be asked then
    virtual engine::Ref<BPMTick> Beat() const = 0;
    virtual float Accuracy() const = 0;    ///< percent
    virtual float HealthShare() const = 0; ///< that is left, 0 to 1
    virtual void ShowSingers() = 0;        ///< somebody else sings now
    virtual void Restart() = 0;            ///< with the present choice of a song

    static inline engine::Ref<IRunningPlay> current;
    /// Nothing outside plays.
    static IRunningPlay* Get() { return current && current->IsOpen() ? current.Get() : nullptr; }
};

} // namespace rvx

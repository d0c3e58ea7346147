/// The interface of the play for the folders below it: stages, singers and the choice of songs. The play sets
/// `current` itself.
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
    virtual bool IsOpen() const = 0; ///< if false, no other function may be called
    virtual engine::Ref<BPMTick> Beat() const = 0;
    virtual float Accuracy() const = 0;    ///< percent
    virtual float HealthShare() const = 0; ///< remaining health, 0 to 1
    virtual void ShowSingers() = 0;        ///< updates the health bar after a singer was replaced
    virtual void Restart() = 0;            ///< restarts with the song that is chosen now

    static inline engine::Ref<IRunningPlay> current;
    /// Returns the running play, or null if there is none.
    static IRunningPlay* Get() { return current && current->IsOpen() ? current.Get() : nullptr; }
};

} // namespace rvx

/// Tells whether a play is under way. Rewards and notices must not cover it, so they wait until it has ended.
#pragma once

#include "game/stage/IRunningPlay.h"

namespace rvx {

/// A play without a song's notes, such as a battle, a web game, or loops that are recorded. It sets `current` itself.
class IOtherPlay {
public:
    virtual ~IOtherPlay() = default;
    virtual bool IsUnderWay() const { return true; }

    static inline engine::Ref<IOtherPlay> current;
};

inline bool IsPlayUnderWay()
{
    return IRunningPlay::current || (IOtherPlay::current && IOtherPlay::current->IsUnderWay());
}

} // namespace rvx

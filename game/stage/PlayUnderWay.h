/// Whether the player is in the middle of something that no reward and no notice may cover: they wait for its end.
#pragma once

#include "game/stage/IRunningPlay.h"

namespace rvx {

/// A play other than a song's: a battle, a web game, loops that are recorded. It enters itself.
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

/// Plays a song again, or the next song, after the player has watched an advertisement. The song is played even if more
/// advertisements are needed to unlock it for good.
#pragma once

#include "engine/object/Managed.h"
#include "game/chart/Song.h"

#include <functional>

namespace rvx {

class AdForSong {
public:
    /// Shows an advertisement and then calls `play`. `owner` is the object that has this one as a member. If it is
    /// destroyed in the meantime, the advertisement still counts, but `play` isn't called.
    void Watch(engine::Ref<engine::Managed> owner, SongRef song, std::function<void()> play);
    bool IsWaiting() const { return isWaiting; }

private:
    bool isWaiting = false;
};

} // namespace rvx

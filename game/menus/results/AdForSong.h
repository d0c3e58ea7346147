/// An advertisement that plays a song once more, or the next one, whether it is open or not.
///
///     AdForSong ad;    // in the screen
///     ad.Watch(this, song, [this] { Replay(); });
#pragma once

#include "engine/object/Managed.h"
#include "game/chart/Song.h"

#include <functional>

namespace rvx {

class AdForSong {
public:
    /// The owner has this as its member. What was watched counts, also when the owner is gone by then.
    void Watch(engine::Ref<engine::Managed> owner, SongRef song, std::function<void()> play);
    bool IsWaiting() const { return isWaiting; }

private:
    bool isWaiting = false;
};

} // namespace rvx

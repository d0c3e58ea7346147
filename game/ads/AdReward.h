/// Something to get for an advertisement. While one is on its way, further presses do nothing.
///
///     AdReward ad;    // in the screen
///     ad.Watch(this, [this] { Unlock(); });
#pragma once

#include "engine/object/Managed.h"
#include "game/ui/dialogs/ToastManager.h"

#include <functional>

namespace rvx {

class AdReward {
public:
    using Call = std::function<void()>;

    /// One of the three follows as long as the owner, whose member this is, lives.
    void Watch(engine::Ref<engine::Managed> owner, Call reward, Call fail = TellNoAds, Call skip = {});
    bool IsWaiting() const { return isWaiting; }

    static void TellSkipped();

private:
    bool isWaiting = false;
};

} // namespace rvx

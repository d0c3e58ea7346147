/// Gives a reward for watching an advertisement. While the player is waiting for one or watching it, further calls of
/// `Watch` are ignored.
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

    /// Shows an advertisement, then calls one of the three callbacks, unless `owner` was destroyed. This object must be
    /// a member of `owner`.
    void Watch(engine::Ref<engine::Managed> owner, Call reward, Call fail = TellNoAds, Call skip = {});
    bool IsWaiting() const { return isWaiting; }

    static void TellSkipped();

private:
    bool isWaiting = false;
};

} // namespace rvx

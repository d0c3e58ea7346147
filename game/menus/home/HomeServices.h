/// What other subjects add to the first screens. Each enters itself; steps that nobody provides are passed over, so the
/// program starts without any of them.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

/// What only testers see.
struct DebugTools {
    static inline void (*create)() = nullptr; ///< at each visit of the home screen
};

class ITrackingQuestion {
public:
    virtual ~ITrackingQuestion() = default;
    virtual void Ask() = 0;

    static inline engine::Ref<ITrackingQuestion> current;
};

/// The ranking of players and the cloud hear that somebody is here.
class IPlayerPresence {
public:
    virtual ~IPlayerPresence() = default;
    virtual void Update() = 0;

    static inline engine::Ref<IPlayerPresence> current;
};

} // namespace rvx

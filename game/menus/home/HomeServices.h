/// Interfaces for what other parts of the game add to the first screens. Each implementation registers itself. Steps
/// without an implementation are skipped, so the program can start without any of them.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

/// Tools that only testers see.
struct DebugTools {
    static inline void (*create)() = nullptr; ///< called at each visit of the home screen
};

class ITrackingQuestion {
public:
    virtual ~ITrackingQuestion() = default;
    virtual void Ask() = 0;

    static inline engine::Ref<ITrackingQuestion> current;
};

/// Sends the player's statistics to the server. Called when the mode selection is opened.
class IPlayerPresence {
public:
    virtual ~IPlayerPresence() = default;
    virtual void Update() = 0;

    static inline engine::Ref<IPlayerPresence> current;
};

} // namespace rvx

/// Web pages hear nothing before the player has said so. That holds until the game ends.
#pragma once

#include <functional>

namespace rvx {

struct MicrophonePermission {
    enum class Answer { Granted, Denied, DeniedForever };

    static inline bool isGranted = false;
    /// Who refuses twice is not asked again.
    static inline int refusals = 0;

    /// Asks the player. The answer comes in a later frame, also when something else takes the question's place.
    static void Request(std::function<void(Answer)> onAnswer);
};

} // namespace rvx

/// Web pages hear nothing before the player has said so. That holds for the page that has asked, until the game ends.
#pragma once

#include <functional>
#include <map>
#include <string>

namespace rvx {

struct MicrophonePermission {
    enum class Answer { Granted, Denied, DeniedForever };
    struct Said {
        bool isGranted = false;
        int refusals = 0; ///< who refuses a page twice is not asked again
    };
    static inline std::map<std::string, Said> said; ///< by page

    static bool IsGranted(const std::string& page) { return said[page].isGranted; }
    /// Asks the player. The answer comes in a later frame, also when something else takes the question's place.
    static void Request(const std::string& page, std::function<void(Answer)> onAnswer);
};

} // namespace rvx

/// Asks the player whether a web page may use the microphone. A permission is only for this page, and lasts until the
/// game ends.
#pragma once

#include <functional>
#include <map>
#include <string>

namespace rvx {

struct MicrophonePermission {
    enum class Answer { Granted, Denied, DeniedForever };
    struct Said {
        bool isGranted = false;
        int refusals = 0; ///< after the second refusal the page can't ask again
    };
    static inline std::map<std::string, Said> said; ///< by page

    static bool IsGranted(const std::string& page) { return said[page].isGranted; }
    /// Asks the player. The answer comes in a later frame. If another dialog is open or replaces the question, it is
    /// Denied.
    static void Request(const std::string& page, std::function<void(Answer)> onAnswer);
};

} // namespace rvx

/// The system's clipboard. Without a window, copied text stays inside this program.
#pragma once

#include <string>

namespace engine {

struct Clipboard {
    static std::string Text();
    static void SetText(const std::string& text);
};

} // namespace engine

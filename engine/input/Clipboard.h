/// Text that is copied from one program to another. Without a window it stays in this one.
#pragma once

#include <string>

namespace engine {

struct Clipboard {
    static std::string Text();
    static void SetText(const std::string& text);
};

} // namespace engine

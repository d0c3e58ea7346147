/// Links out of the program, and into it.
#pragma once

#include "engine/object/Event.h"

#include <string>

namespace engine {

/// False for tests and scripts: nobody would see what other programs show.
bool HasWindow();

/// Hands an address to the program that shows it: the browser, or the mail program.
/// Only web and mail addresses, since many come from servers; others end in the log. Nothing happens for "".
/// Without a window of its own the program only writes the address to the log. False when it can't be opened.
bool OpenLink(const std::string& address);

struct LinksToUs {
    static inline std::string launch;             ///< what the program was started with; "" for none
    static inline Event<std::string> activated{}; ///< one that comes while it runs
};

} // namespace engine

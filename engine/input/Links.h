/// Opens links in other programs, and receives links that other programs open in this one.
#pragma once

#include "engine/object/Event.h"

#include <string>

namespace engine {

/// Returns false in tests and scripts, where nobody would see what other programs show.
bool HasWindow();

/// Opens an address in the browser or the mail program. Refuses all but web and mail addresses, because many addresses
/// come from servers. Does nothing for "". Without a window, only writes the address to the log. Returns false if the
/// address can't be opened.
bool OpenLink(const std::string& address);

struct LinksToUs {
    static inline std::string launch;             ///< the link with which the program was started, or ""
    static inline Event<std::string> activated{}; ///< a link that was opened while the program runs
};

} // namespace engine

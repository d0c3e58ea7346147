/// Hands an address to the program that shows it: the browser, or the mail program.
#pragma once

#include <string>

namespace engine {

/// Only web and mail addresses, since many come from servers; others end in the log. Nothing happens for "".
/// Without a window of its own (tests, scripts) the program only writes the address to the log.
void OpenLink(const std::string& address);

} // namespace engine

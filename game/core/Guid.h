/// Identities of things that are made at run time.
#pragma once

#include <string>

namespace rvx {

/// Random (version 4), in 36 lower-case characters: "1b4e28ba-2fa1-41d2-883f-0016d3cca427".
std::string NewGuid();

} // namespace rvx

/// Where this program was built. Compiled into one source only, so that all others come out alike in every checkout.
#pragma once

#include <string>

namespace engine {

const std::string& SourceFolder();  ///< the checkout
const std::string& ContentFolder(); ///< its content
const std::string& BuildFolder();

} // namespace engine

/// Where this program and what belongs to it lie. The build's folders are compiled into one source only, so that all
/// others come out alike in every checkout.
#pragma once

#include <string>
#include <string_view>

namespace engine {

const std::string& SourceFolder(); ///< the checkout
const std::string& BuildFolder();

/// "art", "fonts", "rvx-web": what was built along. It lies beside the program, also when both were moved, else in the
/// build's folder.
std::string BuiltAlong(std::string_view name);
const std::string& ContentFolder(); ///< beside an installed program, else in the checkout

} // namespace engine

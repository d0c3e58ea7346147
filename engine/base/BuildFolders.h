/// Finds the folders of the program and of what belongs to it. Only BuildFolders.cpp is compiled with the paths of the
/// checkout, so that the compiler cache can share all other files between checkouts.
#pragma once

#include <string>
#include <string_view>

namespace engine {

const std::string& SourceFolder(); ///< the checkout
const std::string& BuildFolder();

/// Returns the path of something that is built together with the program: "art", "fonts" or "rvx-web". Looks beside the
/// program first, since both may have been moved or installed, then in the build folder.
std::string BuiltAlong(std::string_view name);
const std::string& ContentFolder(); ///< beside an installed program, else in the checkout

} // namespace engine

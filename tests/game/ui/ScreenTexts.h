/// Finds texts on the screen that are cut, covered or not translated.
#pragma once

#include <string>
#include <vector>

namespace test {

/// Returns a line for each faulty text.
std::vector<std::string> FaultyTexts();

} // namespace test

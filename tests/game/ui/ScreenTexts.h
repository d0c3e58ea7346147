/// Reads a screen as a player does, and tells which texts are cut, lie over others or lack a translation.
#pragma once

#include <string>
#include <vector>

namespace test {

/// One line for each fault; empty when the screen reads well.
std::vector<std::string> FaultyTexts();

} // namespace test

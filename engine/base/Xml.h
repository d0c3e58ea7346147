/// Reads lists of elements with attributes from XML texts. Never loads other files that a text refers to.
#pragma once

#include "engine/base/Result.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using XmlAttributes = std::map<std::string, std::string, std::less<>>;

/// Returns the attributes of all elements with this name, at any depth, in the order of the text.
Result<std::vector<XmlAttributes>> XmlElements(const std::string& text, std::string_view name);

} // namespace engine

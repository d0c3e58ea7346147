/// Reads what lies in XML texts: lists of elements with attributes. Nothing outside the text is looked up.
#pragma once

#include "engine/base/Result.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using XmlAttributes = std::map<std::string, std::string, std::less<>>;

/// The attributes of all elements of this name, at any depth, in the order of the text.
Result<std::vector<XmlAttributes>> XmlElements(const std::string& text, std::string_view name);

} // namespace engine

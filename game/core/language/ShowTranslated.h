/// Shows the translation of a text that the code chooses. If the player changes the language, the label changes, too.
#pragma once

#include "engine/ui/Label.h"

#include <string>

namespace rvx {

void ShowTranslated(const engine::Ref<engine::Label>& label, std::string english);

} // namespace rvx

/// For texts that code chooses: the label follows later changes of the language, too.
#pragma once

#include "engine/ui/Label.h"

#include <string>

namespace rvx {

void ShowTranslated(const engine::Ref<engine::Label>& label, std::string english);

} // namespace rvx

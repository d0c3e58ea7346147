/// Remembers which panel of a screen was open, so that it opens again at the next visit. "" means none.
#pragma once

#include "engine/base/Settings.h"

#include <string>

namespace rvx {

inline std::string SubScreenKey(const std::string& scene) { return scene + "subScene"; }

inline std::string RememberedSubScreen(const std::string& scene)
{
    return engine::StoredSettings().GetText(SubScreenKey(scene));
}
inline void RememberSubScreen(const std::string& scene, const std::string& panel)
{
    engine::StoredSettings().SetText(SubScreenKey(scene), panel);
}

} // namespace rvx

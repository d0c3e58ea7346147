/*
 * Keeps the panel's colours in one place, so that the code that builds the elements and the code
 * that recolours them at run time share the same constants.
 */
#pragma once

#include "engine/base/Math.h"

namespace rvx::PanelColors {

using engine::Color;

constexpr Color panel{0, 0, 0, 0.88f};
// SetButtonActive switches a button between this colour and `button`.
constexpr Color activeButton{0.2f, 0.75f, 0.2f, 1};
constexpr Color button{0.35f, 0.35f, 0.35f, 1};
constexpr Color title{1, 0.75f, 0, 1};
constexpr Color tab{0.1f, 0.1f, 0.1f, 0.9f};
constexpr Color divider{1, 1, 1, 0.12f};
constexpr Color input{0.15f, 0.15f, 0.15f, 1};
constexpr Color destructive{0.55f, 0.1f, 0.1f, 1};
constexpr Color close{0.45f, 0.1f, 0.1f, 1};
constexpr Color hint{0.5f, 0.5f, 0.5f, 1};
constexpr Color defaultUrl{0.5f, 1, 0.5f, 1};
constexpr Color customUrl{1, 0.85f, 0.2f, 1};
constexpr Color text{1, 1, 1, 1};

} // namespace rvx::PanelColors

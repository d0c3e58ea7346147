/// Colours of `content/art/palette.md` that are set by code.
#pragma once

#include "engine/base/Math.h"

namespace rvx::Palette {

constexpr engine::Color Ink{28 / 255.f, 18 / 255.f, 51 / 255.f};    ///< beside a play in a wide window
constexpr engine::Color Mint{75 / 255.f, 224 / 255.f, 160 / 255.f}; ///< for what is selected or done
constexpr engine::Color Sky{63 / 255.f, 178 / 255.f, 1};
constexpr engine::Color Cream{1, 243 / 255.f, 220 / 255.f};
constexpr engine::Color NightLight{70 / 255.f, 48 / 255.f, 127 / 255.f}; ///< for what is locked

} // namespace rvx::Palette

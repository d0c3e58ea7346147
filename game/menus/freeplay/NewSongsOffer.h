#pragma once

#include "engine/object/Component.h"

#include <functional>

namespace rvx {

/// Newer songs have come by themselves: asks whether the open list should show them. The next scene does in any case.
void OfferNewSongs(engine::Ref<engine::Component> list, std::function<void()> refresh);

} // namespace rvx

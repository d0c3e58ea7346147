#pragma once

#include "engine/object/Component.h"

#include <functional>

namespace rvx {

/// Called when newer songs were downloaded in the background. Asks whether the open list should show them now.
/// Otherwise, the next scene that isn't a play shows them.
void OfferNewSongs(engine::Ref<engine::Component> list, std::function<void()> refresh);

} // namespace rvx

/// Loads looks that the player has chosen from a collection, for the steps that put them into a play.
#pragma once

#include "game/content/cosmetics/CustomObjectCacheManager.h"

#include <functional>

namespace rvx {

using LookSlot = CustomObjectCacheManager::Slot CustomObjectCacheManager::*;

/// Loads the chosen look and calls `use` with its template. If the look can't be loaded, doesn't call it, so that
/// everything stays as it is.
engine::Routine UseLook(LookSlot slot, std::function<void(engine::Ref<engine::Object>)> use);

} // namespace rvx

/// What the player has chosen from a collection, for the steps that put it into a play.
#pragma once

#include "game/content/cosmetics/CustomObjectCacheManager.h"

#include <functional>

namespace rvx {

using LookSlot = CustomObjectCacheManager::Slot CustomObjectCacheManager::*;

/// Hands on the template, or nothing when it can't be had: then all stays as it is.
engine::Routine UseLook(LookSlot slot, std::function<void(engine::Ref<engine::Object>)> use);

} // namespace rvx

#pragma once

#include "engine/object/Managed.h"

#include <functional>

namespace rvx {

/// Asks whether the player wants songs for times without a network. An advertisement pays for them.
void OfferDownload(engine::Ref<engine::Managed> owner, std::function<void()> download);

} // namespace rvx

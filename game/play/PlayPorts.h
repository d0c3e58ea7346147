/// What other subjects do for a play. Each of them enters itself; the play goes on without those that are missing.
#pragma once

#include "engine/object/Managed.h"

#include <memory>
#include <string>
#include <vector>

namespace rvx {

struct GachaItemData;

/// The items that a won song brings.
class ISongItems {
public:
    virtual ~ISongItems() = default;
    /// Draws some and gives them to the player.
    virtual std::vector<std::shared_ptr<GachaItemData>> Grant() = 0;

    static inline engine::Ref<ISongItems> current;
};

} // namespace rvx

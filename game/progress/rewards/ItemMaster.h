/// Items that plays bring and that pay for draws. The player has a number of each: see PlayerDataPrefs.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

#include <string>

namespace rvx {

class ItemMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< the key of the player's number
    engine::SpriteRef icon;
};

/// What one play has brought. Whoever makes it has added it to the player's number.
struct GachaItemData {
    GachaItemData(engine::AssetRef<ItemMaster> itemMaster, int num) : itemMaster(std::move(itemMaster)), num(num) {}

    engine::AssetRef<ItemMaster> itemMaster;
    int num;
};

} // namespace rvx

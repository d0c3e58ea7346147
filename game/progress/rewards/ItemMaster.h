/// A kind of item that players earn in plays and spend on lanterns. PlayerDataPrefs stores how many of each kind the
/// player has.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

#include <string>

namespace rvx {

class ItemMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id; ///< also the key under which the player's number of these items is stored
    engine::SpriteRef icon;
};

/// The items that one play has earned. Whoever creates this object also adds them to the player's stored number.
struct GachaItemData {
    GachaItemData(engine::AssetRef<ItemMaster> itemMaster, int num) : itemMaster(std::move(itemMaster)), num(num) {}

    engine::AssetRef<ItemMaster> itemMaster;
    int num;
};

} // namespace rvx

/*
 * Adds a random number of items to the player's stock for each active gacha, and returns the same
 * amounts for display.
 */
#include "game/progress/gacha/SongItems.h"

#include "engine/base/Random.h"
#include "engine/scene/Resources.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/progress/gacha/GachaMaster.h"

#include <algorithm>

namespace rvx {

std::vector<std::shared_ptr<GachaItemData>> GrantSongItems()
{
    std::vector<std::shared_ptr<GachaItemData>> granted;
    const auto gachas = engine::Resources::Load<GachaMasterCollection>("gacha/GachaMasterCollection");
    if (!gachas)
        return granted;
    for (const engine::AssetRef<GachaMaster>& gacha : gachas->GetActiveGachaMasters()) {
        // The upper bound is at least 2, so the range stays valid even if the setting is 0 or
        // negative.
        const int count = engine::SharedRandom().Int(1, std::max(2, GameConfig::MAX_NUM_ITEM_BONUS_EACH_SONG));
        PlayerDataPrefs::AddGachaItemCount(gacha->itemRequire->id, count);
        granted.push_back(std::make_shared<GachaItemData>(gacha->itemRequire, count));
    }
    return granted;
}

} // namespace rvx

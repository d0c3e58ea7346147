/// A machine that draws prizes for items that songs bring.
///
///     # content/gacha/GachaMasterCollection.asset lists them. One at a time is open: the button opens no second one.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Object.h"
#include "game/content/RewardData.h"
#include "game/progress/rewards/ItemMaster.h"

namespace rvx {

class GachaPopup;

/// One thing that may come out.
struct GachaRewardMaster {
    void Describe(engine::Describer&);

    std::string name; ///< for authors
    engine::AssetRef<RewardData> reward;
    engine::SpriteRef icon;
    engine::SpriteRef customBgIcon;
    engine::Color customColor{1, 1, 1, 1};
    float weight = 0;               ///< its chance is its share of all weights
    float probFrom = 0, probTo = 0; ///< that share as a piece of 0 to 100, laid out by each draw
};

class GachaMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id;
    engine::AssetRef<ItemMaster> itemRequire;
    int numItemPerRound = 5;
    std::string description;               ///< "T_T" breaks the line
    std::vector<std::string> descriptions; ///< by language
    std::vector<GachaRewardMaster> listRewards;
    std::string startTime, endTime; ///< empty: no limit
    engine::Ref<GachaPopup> customGachaPopup;

    const std::string& DescriptionByCurrentLanguage() const;
    bool IsActive(engine::DateTime now) const;
    int PayableRounds() const; ///< with the items that the player has
};

class GachaMasterCollection : public engine::Asset {
public:
    using GachaRef = engine::AssetRef<GachaMaster>;

    void Describe(engine::Describer&);

    std::vector<GachaRef> listGachaMaster;

    std::vector<GachaRef> GetActiveGachaMasters() const;
};

} // namespace rvx

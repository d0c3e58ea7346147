/// Lanterns, from which players draw prizes. They pay with items that songs give.
/// `content/gacha/GachaMasterCollection.asset` lists all kinds of lanterns. Only one kind may be active at a time,
/// because the button can't open a second one.
#pragma once

#include "engine/base/Dates.h"
#include "engine/object/Object.h"
#include "game/content/RewardData.h"
#include "game/progress/rewards/ItemMaster.h"

namespace rvx {

class GachaPopup;

/// One of the possible prizes.
struct GachaRewardMaster {
    void Describe(engine::Describer&);

    std::string name; ///< only for authors of the content
    engine::AssetRef<RewardData> reward;
    engine::SpriteRef icon;
    engine::SpriteRef customBgIcon;
    engine::Color customColor{1, 1, 1, 1};
    float weight = 0;               ///< the chance is its share of the sum of all weights
    float probFrom = 0, probTo = 0; ///< this share as a part of the range 0 to 100, set by each draw
};

class GachaMaster : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::string id;
    engine::AssetRef<ItemMaster> itemRequire;
    int numItemPerRound = 5;
    std::string description;               ///< "T_T" stands for a line break
    std::vector<std::string> descriptions; ///< by language
    std::vector<GachaRewardMaster> listRewards;
    std::string startTime, endTime; ///< empty: no limit
    engine::Ref<GachaPopup> customGachaPopup;

    const std::string& DescriptionByCurrentLanguage() const;
    bool IsActive(engine::DateTime now) const;
    int PayableRounds() const; ///< how many rounds the player's items can pay
};

class GachaMasterCollection : public engine::Asset {
public:
    using GachaRef = engine::AssetRef<GachaMaster>;

    void Describe(engine::Describer&);

    std::vector<GachaRef> listGachaMaster;

    std::vector<GachaRef> GetActiveGachaMasters() const;
};

} // namespace rvx

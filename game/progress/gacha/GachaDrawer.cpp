#include "game/progress/gacha/GachaDrawer.h"

#include "engine/base/Random.h"
#include "game/data/DebugLog.h"

namespace rvx {

void GachaDrawer::CalculateProbabilities(GachaMaster& gacha)
{
    double total = 0;
    for (const GachaRewardMaster& one : gacha.listRewards)
        total += one.weight;
    float reached = 0;
    for (GachaRewardMaster& one : gacha.listRewards) {
        one.probFrom = reached;
        reached += one.weight / float(total) * 100;
        one.probTo = reached;
    }
}

engine::AssetRef<RewardData> GachaDrawer::Draw(GachaMaster& gacha)
{
    DebugLog::Log("DRAW GACHA :: {}", gacha.id);
    CalculateProbabilities(gacha);
    const float drawn = engine::SharedRandom().Float(0, 100);
    DebugLog::Log("PROB RAND = {}", drawn);
    const GachaRewardMaster* result = nullptr;
    for (const GachaRewardMaster& one : gacha.listRewards) {
        if (one.weight <= 0 || !one.reward)
            continue;
        result = &one; // rounding may leave the last end just below 100
        if (drawn <= one.probTo)
            break;
    }
    if (!result)
        return nullptr;
    DebugLog::Log("Reward result = {}", result->reward->id);
    return result->reward;
}

} // namespace rvx

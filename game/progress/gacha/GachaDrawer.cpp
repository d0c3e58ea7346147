/*
 * Picks a random prize with a chance in proportion to its weight. Draw first lets Drawable choose
 * the candidates, then lays their shares end to end over the range 0 to 100, and takes the prize
 * in whose part a random number falls. The ranges are written into the lantern's own prizes, so
 * they show the latest draw.
 */
#include "game/progress/gacha/GachaDrawer.h"

#include "engine/base/Random.h"
#include "game/data/DebugLog.h"
#include "game/progress/rewards/Prizes.h"

#include <algorithm>

namespace rvx {

std::vector<GachaRewardMaster*> GachaDrawer::Drawable(GachaMaster& gacha)
{
    std::vector<GachaRewardMaster*> all, left;
    for (GachaRewardMaster& one : gacha.listRewards) {
        // Prizes left out of this draw are reset too, or they would keep the range of an earlier
        // one.
        one.probFrom = one.probTo = 0;
        if (one.weight <= 0 || !one.reward)
            continue;
        all.push_back(&one);
        if (BringsSomething(*one.reward))
            left.push_back(&one);
    }
    return left.empty() ? all : left;
}

// Needs positive weights, which Drawable ensures. Weights 1 and 3 give the ranges 0 to 25 and 25
// to 100.
static void CalculateProbabilities(const std::vector<GachaRewardMaster*>& drawable)
{
    double total = 0;
    for (const GachaRewardMaster* one : drawable)
        total += one->weight;
    float reached = 0;
    for (GachaRewardMaster* one : drawable) {
        one->probFrom = reached;
        reached += one->weight / float(total) * 100;
        one->probTo = reached;
    }
}

engine::AssetRef<RewardData> GachaDrawer::Draw(GachaMaster& gacha)
{
    DebugLog::Log("DRAW GACHA :: {}", gacha.id);
    const std::vector<GachaRewardMaster*> drawable = Drawable(gacha);
    if (drawable.empty())
        return nullptr;
    CalculateProbabilities(drawable);
    const float drawn = engine::SharedRandom().Float(0, 100);
    DebugLog::Log("PROB RAND = {}", drawn);
    // The ends rise along the list, so the first one that isn't below the number marks the prize.
    // With ends 25 and 100, a drawn 30 takes the second.
    const auto found = std::ranges::find_if(drawable, [drawn](auto* one) { return drawn <= one->probTo; });
    // Rounding may leave the last end just below 100.
    const GachaRewardMaster& result = found != drawable.end() ? **found : *drawable.back();
    DebugLog::Log("Reward result = {}", result.reward->id);
    return result.reward;
}

} // namespace rvx

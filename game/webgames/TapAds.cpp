/*
 * Filters the touches that pages report, and shows an advertisement after a set number of them.
 */
#include "game/webgames/TapAds.h"

#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

bool IsTap(const engine::Uri& message, const engine::WebView& page, PlayerActs& acts)
{
    // The host is compared first, so that other messages don't use up the player's act.
    return message.host == "tap" && acts.TakeNew(page);
}

void CountTap(int& tapCount)
{
    DebugLog::Log("OnTapScreen {}", tapCount);
    // With a limit of 3, the first two touches return here, and the third starts the count again.
    if (++tapCount < GameConfig::NUM_LOOP_CHARACTER_SHOW_ADS)
        return;
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
    tapCount = 0;
}

} // namespace rvx

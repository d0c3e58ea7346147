#include "game/webgames/TapAds.h"

#include "game/ads/AdsManager.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

#include <utility>

namespace rvx {

bool IsTap(const engine::Uri& message, const engine::WebView& page, int& actsAtTap)
{
    return message.host == "tap" && std::exchange(actsAtTap, page.ActCount()) != page.ActCount();
}

void CountTap(int& tapCount)
{
    DebugLog::Log("OnTapScreen {}", tapCount);
    if (++tapCount < GameConfig::NUM_LOOP_CHARACTER_SHOW_ADS)
        return;
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
    tapCount = 0;
}

} // namespace rvx

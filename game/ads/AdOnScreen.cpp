/*
 * Combines the flags of the two advertisement managers, and counts a manager that doesn't exist as
 * showing nothing.
 */
#include "game/ads/AdOnScreen.h"

#include "game/ads/AdsManager.h"
#include "game/ads/AppOpenAdsManager.h"

namespace rvx {

bool IsAdOnScreen()
{
    const engine::Ref<AdsManager> ads = AdsManager::ins;
    const engine::Ref<AppOpenAdsManager> atReturn = AppOpenAdsManager::ins;
    return (ads && (ads->isShowingFullVideoAds || ads->isShowingRewardAds)) || (atReturn && atReturn->IsShowing());
}

} // namespace rvx

/*
 * Allows one request at a time: `isWaiting` stays set until one of the three wrapped callbacks has
 * been called.
 */
#include "game/ads/AdReward.h"

#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"

namespace rvx {

void AdReward::Watch(engine::Ref<engine::Managed> owner, Call reward, Call fail, Call skip)
{
    if (isWaiting)
        return;
    if (!AdsManager::ins)
        return fail();
    // Set before the request, because ShowRewardedAd may call `fail` at once, which clears it
    // again.
    isWaiting = true;
    auto then = [this, owner](Call call) {
        return OwnedCall(owner, [this, call = std::move(call)] {
            // Cleared first, so that `call` may use `Watch` again.
            isWaiting = false;
            if (call)
                call();
        });
    };
    AdsManager::ins->ShowRewardedAd(then(std::move(reward)), then(std::move(fail)), then(std::move(skip)), true);
}

void AdReward::TellSkipped() { ToastManager::Instance().showToast(Translated("This ad is skipped")); }

} // namespace rvx

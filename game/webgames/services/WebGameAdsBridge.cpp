#include "game/webgames/services/WebGameAdsBridge.h"

#include "game/ads/AdsManager.h"

namespace rvx {

using namespace engine;

namespace {

/// The first answer is the only one.
BridgeReply Once(const BridgeReply& reply)
{
    auto isHandled = std::make_shared<bool>(false);
    return {[reply, isHandled](const Json& payload) {
                if (!std::exchange(*isHandled, true))
                    reply.onSuccess(payload);
            },
            [reply, isHandled](std::string_view code, std::string_view message) {
                if (!std::exchange(*isHandled, true))
                    reply.onError(code, message);
            }};
}

} // namespace

void WebGameAdsBridge::ShowRewardAd(const Json& payload, const BridgeReply& reply) const
{
    const std::string placement = ReadText(payload["placement"]).value_or("");
    if (!AdsManager::ins)
        return reply.onError("AD_NOT_READY", "Ads manager is unavailable.");
    const BridgeReply once = Once(reply);
    auto end = [once, placement](const char* result) {
        once.onSuccess(BridgeRecord({{"result", result}, {"placement", placement}}));
    };
    AdsManager::ins->ShowRewardedAd(
        {owner, [end] { end("rewarded"); }},
        {owner, [once] { once.onError("AD_FAILED", "Rewarded ad failed or is not available."); }},
        {owner, [end] { end("skipped"); }}, true);
}

void WebGameAdsBridge::ShowInterstitial(const Json& payload, const BridgeReply& reply) const
{
    const bool isMain = ReadBool(payload["isMain"]).value_or(true);
    if (!AdsManager::ins)
        return reply.onError("AD_NOT_READY", "Ads manager is unavailable.");
    const BridgeReply once = Once(reply);
    AdsManager::ins->ShowAdsAndLoading(
        isMain,
        [once](bool isShown) {
            if (!isShown)
                once.onError("AD_NOT_READY", "Interstitial ad is not available.");
        },
        {owner, [once] { once.onSuccess(BridgeRecord({{"shown", true}, {"result", "closed"}})); }});
}

} // namespace rvx

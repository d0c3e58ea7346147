/*
 * Lets a page show rewarded and interstitial ads if the ads manager exists and the player has
 * acted since the last ad. CanShow checks this first, and answers the page itself if it refuses.
 * When an ad ends, the player's acts are marked as seen before the page is answered, so a page
 * that asks again at once is refused until the next act.
 */
#include "game/webgames/services/WebGameAdsBridge.h"

#include "game/ads/AdsManager.h"

namespace rvx {

using namespace engine;

namespace {

/// Returns a reply that only passes on the first answer.
BridgeReply Once(const BridgeReply& reply)
{
    // Both functions share this flag, so an error after a success is dropped, and so is a success
    // after an error.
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

bool WebGameAdsBridge::CanShow(const BridgeReply& reply) const
{
    // The order matters: `page` is tested before AnyNew gets `*page`.
    const char* problem = !AdsManager::ins                ? "Ads manager is unavailable."
                          : !page || !acts->AnyNew(*page) ? "The player hasn't played since the last ad."
                                                          : nullptr;
    if (problem)
        reply.onError("AD_NOT_READY", problem);
    return !problem;
}

void WebGameAdsBridge::ShowRewardAd(const Json& payload, const BridgeReply& reply) const
{
    const std::string placement = ReadText(payload["placement"]).value_or("");
    if (!CanShow(reply))
        return;
    const BridgeReply once = Once(reply);
    // Holds copies instead of `this`, because the ad can outlast this object. A failed ad doesn't
    // come here, so the page may try again without a new act of the player.
    auto end = [page = page, acts = acts, once, placement](const char* result) {
        acts->MarkSeen(*page);
        once.onSuccess(BridgeRecord({{"result", result}, {"placement", placement}}));
    };
    AdsManager::ins->ShowRewardedAd(
        {page, [end] { end("rewarded"); }},
        {page, [once] { once.onError("AD_FAILED", "Rewarded ad failed or is not available."); }},
        {page, [end] { end("skipped"); }}, true);
}

void WebGameAdsBridge::ShowInterstitial(const Json& payload, const BridgeReply& reply) const
{
    const bool isMain = ReadBool(payload["isMain"]).value_or(true);
    if (!CanShow(reply))
        return;
    const BridgeReply once = Once(reply);
    AdsManager::ins->ShowAdsAndLoading(isMain,
                                       [once](bool isShown) {
                                           // If the ad is shown, nothing is answered yet. The next
                                           // callback does that once the ad is closed.
                                           if (!isShown)
                                               once.onError("AD_NOT_READY", "Interstitial ad is not available.");
                                       },
                                       {page, [page = page, acts = acts, once] {
                                            acts->MarkSeen(*page);
                                            once.onSuccess(BridgeRecord({{"shown", true}, {"result", "closed"}}));
                                        }});
}

} // namespace rvx

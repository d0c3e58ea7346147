#include "game/ads/AdForDownload.h"

#include "engine/base/Settings.h"
#include "game/ads/AdReward.h"
#include "game/ads/AdsManager.h"
#include "game/data/StoredKey.h"

namespace rvx {

using namespace engine;

static constexpr std::string_view Prefix = "paid_download_";

void WatchForDownload(Ref<Managed> owner, const std::string& id, std::function<void()> download)
{
    if (IsDownloadPaid(id))
        return download();
    if (!AdsManager::ins)
        return TellNoAds();
    // AdsManager owns this callback, so that the payment is stored even if the screen was closed meanwhile.
    auto pay = [id, begin = OwnedCall(owner, std::move(download))] {
        Store(StoredKey(Prefix, id), 1);
        begin();
    };
    AdsManager::ins->ShowRewardedAd({AdsManager::ins, pay}, TellNoAds, AdReward::TellSkipped, true);
}

bool IsDownloadPaid(std::string_view id) { return StoredInt(StoredKey(Prefix, id)) == 1; }

void EndPaidDownload(std::string_view id) { StoredSettings().Erase(StoredKey(Prefix, id)); }

} // namespace rvx

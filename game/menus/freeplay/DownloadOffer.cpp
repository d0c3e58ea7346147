#include "game/menus/freeplay/DownloadOffer.h"

#include "game/ads/AdReward.h"
#include "game/ads/AdsManager.h"
#include "game/ads/LocalAds.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

void OfferDownload(engine::Ref<engine::Managed> owner, std::function<void()> download)
{
    auto watch = [owner, download] {
        CommonPopup::ins()->Hide();
        if (!AdsManager::ins)
            return TellNoAds();
        AdsManager::ins->ShowRewardedAd({owner, download}, TellNoAds, AdReward::TellSkipped, true);
    };
    const char* offer = LocalAds::AreAll() ? "Have a look at another song, then download this one and play it offline?"
                                           : "Watch an ads to download song and play it offline? Thank for support us!";
    CommonPopup::ins()->Show(Translated("DOWNLOAD SONG"), Translated(offer), Translated("Yes"), {owner, watch},
                             Translated("No"), [] { CommonPopup::ins()->Hide(); });
}

} // namespace rvx

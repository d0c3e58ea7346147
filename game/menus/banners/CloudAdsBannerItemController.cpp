/*
 * Runs a single banner place: keeps its list, shows one entry, turns pages and reacts to clicks. A
 * list enters through the Show overload for vectors, which passes one banner on to the virtual
 * Show; derived places override only that one, and paging goes through it too. currentBanner is
 * set before each of these calls, and the click handlers work on it. PicturesOf and Show build
 * their paths with the same function, so pictures fetched ahead lie where Show looks for them.
 */
#include "game/menus/banners/CloudAdsBannerItemController.h"

#include "engine/input/Clipboard.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/core/AnalyticsHub.h"
#include "game/core/CommonUtils.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(CloudAdsBannerItemController)
{
    FIELDS(iconLoader, backgroundLoader, content, btnNext, btnPrev, onMatchedGameClicked)
    CALLABLE(OnClick)
}
DESCRIBE(HomeAdsBannerItemController) { BASES(CloudAdsBannerItemController) }
DESCRIBE(SupportAdsBannerItemController) { BASES(HomeAdsBannerItemController) }
DESCRIBE(FullscreenAdsBannerItemController) { BASES(HomeAdsBannerItemController) }
DESCRIBE(ForceUpdateCloudBannerItemController)
{
    BASES(CloudAdsBannerItemController)
    FIELDS(backupDataId)
    CALLABLE(OnCopyBackupDataButtonClicked)
}

void CloudAdsBannerItemController::OnStarted()
{
    if (btnNext)
        btnNext->click.Add(this, [this] { ShowNextBanner(); });
    if (btnPrev)
        btnPrev->click.Add(this, [this] { ShowPreviousBanner(); });
}

void CloudAdsBannerItemController::Show(std::vector<CloudAdsBanner> banners)
{
    // An empty list changes nothing: a hidden place stays hidden, and a visible one keeps its
    // banner.
    if (banners.empty())
        return;
    pageBanners = std::move(banners);
    for (const Ref<Button>& button : {btnNext, btnPrev})
        if (button)
            button->GetObject().SetActive(pageBanners.size() > 1);
    currentBanner = pageBanners.front();
    Show(currentBanner);
}

/// Returns the path for the local copy of a picture. The banner's id comes from the server, so it is sanitized: it must
/// not lead out of the folder.
static std::string CopyOf(const std::string& url, const std::string& bannerId, const char* use)
{
    return CommonUtils::UrlToCachePath(url, std::string(ImageLoader::BannerFolder) + "/" +
                                                std::string(SanitizeKey(bannerId)) + "/" + use);
}

std::vector<ImageLoader::Picture> CloudAdsBannerItemController::PicturesOf(const CloudAdsBanner& banner) const
{
    return {{iconLoader ? banner.IconUrl : "", CopyOf(banner.IconUrl, banner.Id, "icon")},
            {backgroundLoader ? banner.BackgroundUrl : "", CopyOf(banner.BackgroundUrl, banner.Id, "bg")}};
}

void CloudAdsBannerItemController::Show(const CloudAdsBanner& banner)
{
    if (content)
        content->SetText(banner.Content);
    GetObject().SetActive(true);
    // Without an address the icon is left alone. LocalAdsBannerItemController can then put the
    // icon of an opponent there.
    if (iconLoader && !banner.IconUrl.empty())
        iconLoader->LoadFromUrl(banner.IconUrl, CopyOf(banner.IconUrl, banner.Id, "icon"));
    if (backgroundLoader)
        backgroundLoader->LoadFromUrl(banner.BackgroundUrl, CopyOf(banner.BackgroundUrl, banner.Id, "bg"));
}

// Pages

void CloudAdsBannerItemController::ShowNextBanner()
{
    ++pageIndex;
    ShowPage();
}

void CloudAdsBannerItemController::ShowPreviousBanner()
{
    constexpr int Rounds = 1000;
    // Going back from 0 jumps to the end of a whole number of rounds, so the remainder in ShowPage
    // is the last banner. With 3 banners, 0 becomes 2999, and 2999 % 3 = 2; the next step back
    // gives 2998 and banner 1.
    pageIndex = pageIndex ? pageIndex - 1 : int(pageBanners.size()) * Rounds - 1;
    ShowPage();
}

/// Shows the banner at `pageIndex` and marks it as clicked, because turning to a banner counts as interest in it.
void CloudAdsBannerItemController::ShowPage()
{
    if (pageBanners.empty())
        return;
    // The index isn't limited when it counts up; the remainder wraps it. With 3 banners, index 3
    // shows the first one again.
    currentBanner = pageBanners[size_t(pageIndex) % pageBanners.size()];
    Show(currentBanner);
    ApplicationStorageFactory::Instance().AdsBannerStorage.MarkBannerClicked(currentBanner.Id);
}

// Clicks

void CloudAdsBannerItemController::CountClick()
{
    DebugLog::Log("On banner clicked: {}, {}", currentBanner.AdsId, currentBanner.GamePackageId());
    // Two separate counts: analytics goes by AdsId, while the banner's own OnClick goes by Id.
    AnalyticsHub::Instance().BannerAdsEvents->OnBannerClick(currentBanner.AdsId);
    currentBanner.OnClick();
}

void CloudAdsBannerItemController::OnClick()
{
    CountClick();
    OpenLink(currentBanner.GameUrl);
}

void HomeAdsBannerItemController::OnClick()
{
    CountClick();
    // Listeners always get "FreePlay" as the panel; of the banner's own target only screenId is
    // passed on.
    if (currentBanner.IsThisApp())
        onMatchedGameClicked.Raise({.screenType = "FreePlay", .screenId = currentBanner.screenId});
    else
        OpenLink(currentBanner.GameUrl);
}

// Updates

void ForceUpdateCloudBannerItemController::Show(const CloudAdsBanner& banner)
{
    // Must come before the base call, which makes the place visible. OfferUpdate filters its list
    // already, but this also covers other callers of Show.
    if (banner.kind != BannerKind::ForceUpdate || !banner.NeedsUpdate())
        return;
    CloudAdsBannerItemController::Show(banner);
    // Unlike the fields of the base class, this label isn't tested for null, so the place must
    // have one.
    backupDataId->SetText(ApplicationStorageFactory::Instance().PlayerSettingStorage.GetBackupDataId());
}

void ForceUpdateCloudBannerItemController::OnCopyBackupDataButtonClicked()
{
    // Read from the label, so the player gets exactly the code that is on the screen.
    Clipboard::SetText(backupDataId->Text());
    TellPlayer("Copied to clipboard!");
}

} // namespace rvx

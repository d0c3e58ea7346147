/// A place for banners. Shows one banner, lets the player turn to the others, and opens the target of the banner that
/// is clicked. Hidden until it has a banner.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/menus/banners/CloudAdsBanner.h"
#include "game/menus/home/HomeController.h"

namespace rvx {

class CloudAdsBannerItemController : public engine::Component {
public:
    void Describe(engine::Describer&);

    // Each of these may be null
    engine::Ref<ImageLoader> iconLoader, backgroundLoader;
    engine::Ref<engine::Label> content;
    engine::Ref<engine::Button> btnNext, btnPrev; ///< hidden if there is only one banner
    /// Raised if the clicked banner leads to this game itself.
    engine::Event<const MatchedGameEventModel&> onMatchedGameClicked;

    std::vector<ImageLoader::Picture> PicturesOf(const CloudAdsBanner& banner) const; ///< the pictures that Show needs
    void Show(std::vector<CloudAdsBanner> banners);
    virtual void Show(const CloudAdsBanner& banner);
    virtual void OnClick();

    void OnStarted() override;

protected:
    void CountClick();

    CloudAdsBanner currentBanner;

private:
    void ShowNextBanner();
    void ShowPreviousBanner();
    void ShowPage();

    std::vector<CloudAdsBanner> pageBanners;
    int pageIndex = 0; ///< not reset when Show gets new banners
};

/// If the banner leads to this game itself, opens its songs instead of a web page.
class HomeAdsBannerItemController : public CloudAdsBannerItemController {
public:
    void Describe(engine::Describer&);
    void OnClick() override;
};

class SupportAdsBannerItemController : public HomeAdsBannerItemController {
public:
    void Describe(engine::Describer&);
};

class FullscreenAdsBannerItemController : public HomeAdsBannerItemController {
public:
    void Describe(engine::Describer&);
};

/// Asks players to update the program if their version isn't the one that the banner names. Shows the code with which
/// they can restore their progress in the new version.
class ForceUpdateCloudBannerItemController : public CloudAdsBannerItemController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> backupDataId;

    using CloudAdsBannerItemController::Show;
    void Show(const CloudAdsBanner& banner) override;
    void OnCopyBackupDataButtonClicked();
};

} // namespace rvx

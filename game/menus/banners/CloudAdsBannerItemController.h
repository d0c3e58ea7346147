/// A place for banners: shows one, turns to the next, and goes where it leads. It is hidden until it has one.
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

    // Each may be missing
    engine::Ref<ImageLoader> iconLoader, backgroundLoader;
    engine::Ref<engine::Label> content;
    engine::Ref<engine::Button> btnNext, btnPrev;                     ///< hidden while there is only one
    engine::Event<const MatchedGameEventModel&> onMatchedGameClicked; ///< it leads into this very game

    std::vector<ImageLoader::Picture> PicturesOf(const CloudAdsBanner& banner) const; ///< what Show needs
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
    int pageIndex = 0; ///< goes on when there are new banners
};

/// Banners of our own songs open them in place of a page.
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

/// Only for who has another version than the banner names. The code brings the progress along.
class ForceUpdateCloudBannerItemController : public CloudAdsBannerItemController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> backupDataId;

    using CloudAdsBannerItemController::Show;
    void Show(const CloudAdsBanner& banner) override;
    void OnCopyBackupDataButtonClicked();
};

} // namespace rvx

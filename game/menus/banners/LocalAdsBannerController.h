/// Shows banners that don't come from the banner server: those of the song catalog, and one for each running event.
/// Hides its object if there are none.
#pragma once

#include "game/menus/banners/CloudAdsBannerItemController.h"

namespace rvx {

class LocalAdsBannerController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<CloudAdsBannerItemController> adsBanner;
    std::vector<RawCloudAdsBanner> localAdsBanners; ///< used if there is no song catalog

    void OnStarted() override;

private:
    std::vector<CloudAdsBanner> GatherBanners() const;
};

/// Opens a week, songs, an event or a singer when it is clicked. If the banner has no picture, shows the icon of the
/// opponent in the first song that it leads to.
class LocalAdsBannerItemController : public CloudAdsBannerItemController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> contentTxt, descriptionTxt; ///< may be null
    engine::Ref<engine::Object> lockIcon;
    engine::SpriteRef look, lookOfNext; ///< the second one for what can be played and isn't a finished week

    using CloudAdsBannerItemController::Show;
    void Show(const CloudAdsBanner& banner) override;
    void OnClickLocal();

private:
    void ShowProgress(const CloudAdsBanner& banner);
};

} // namespace rvx

/// Banners that need no server: those of the song catalogue, and one for each event that runs. With none of them its
/// object is hidden.
#pragma once

#include "game/menus/banners/CloudAdsBannerItemController.h"

namespace rvx {

class LocalAdsBannerController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<CloudAdsBannerItemController> adsBanner;
    std::vector<RawCloudAdsBanner> localAdsBanners; ///< without a catalogue

    void OnStarted() override;

private:
    std::vector<CloudAdsBanner> GatherBanners() const;
};

/// A press on one of them leads to a week, to songs or to the event. Without a picture it shows who sings there.
class LocalAdsBannerItemController : public CloudAdsBannerItemController {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> contentTxt, descriptionTxt; ///< may be missing
    engine::Ref<engine::Object> lockIcon;
    engine::SpriteRef look, lookOfNext; ///< the latter for what can be played and isn't finished

    using CloudAdsBannerItemController::Show;
    void Show(const CloudAdsBanner& banner) override;
    void OnClickLocal();

private:
    void ShowHowItStands(const CloudAdsBanner& banner);
};

} // namespace rvx

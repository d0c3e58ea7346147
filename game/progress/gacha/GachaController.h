/// The way to the machine that is open now. In the mode selection it opens by itself, once, for those who can pay.
#pragma once

#include "game/progress/gacha/GachaPopup.h"

namespace rvx {

class GachaController : public engine::Component {
public:
    using GachaRef = engine::AssetRef<GachaMaster>;

    void Describe(engine::Describer&);

    engine::AssetRef<GachaMasterCollection> listGachasCollection;
    engine::Ref<engine::Object> gachaButton;

    void OnClickGachaButton();
    void OpenGachaPopup(GachaRef gacha);

    void OnStarted() override;

private:
    void AutoOpenGachaPopup();

    std::vector<engine::Ref<GachaPopup>> listGachaPopups;
    std::vector<GachaRef> listActiveGachas;
};

} // namespace rvx

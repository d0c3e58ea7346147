/// Opens the lanterns that are available now.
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
    int PayableRounds() const; ///< how many rounds the player's items can pay

    void OnStarted() override;

private:
    std::vector<engine::Ref<GachaPopup>> listGachaPopups;
    std::vector<GachaRef> listActiveGachas;
};

} // namespace rvx

/// The player's coins at the top of menus, with a button that offers more coins for an advertisement a few times a day.
#pragma once

#include "engine/ui/Label.h"
#include "game/progress/PlayerInfoController.h"

namespace rvx {

class PlayerInfo : public engine::Component, public IPlayerInfoDisplay {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Label> coinText;
    engine::Ref<engine::Object> getMoreCoinButton;

    void UpdateInfo() override { UpdateCoinInfo(); }
    void UpdateCoinInfo() override;
    void OnAddMoreCoin();

    void OnStarted() override;
    void OnDestroyed() override;
};

} // namespace rvx

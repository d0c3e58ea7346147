/// The lucky star that players get for a boost or for opening a banner. It waits at the health bar until the player
/// taps it (see the OnTapSprite on the same object).
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/lucky/LuckyItem.h"

namespace rvx {

class DuzorAvozBoostItem : public LuckyItem {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::SpriteRenderer> iconOn, iconOff; ///< after and before the star was tapped
    engine::Ref<engine::SpriteRenderer> iconHand;        ///< points at the star while it waits
    engine::AudioClipRef activateSoundEff;

    void Init(std::shared_ptr<LuckyItemInfo> kind) override;
    void OnActivate() override;
    void OnFinishActivating() override;

private:
    bool IsAtHealthBar() const override { return true; }
    void ShowHand();
};

} // namespace rvx

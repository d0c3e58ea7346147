/// The star that players have brought along: it waits at the health bar until the OnTapSprite beside it is tapped.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/view/SpriteRenderer.h"
#include "game/play/lucky/LuckyItem.h"

namespace rvx {

class DuzorAvozBoostItem : public LuckyItem {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::SpriteRenderer> iconOn, iconOff; ///< caught, waiting
    engine::Ref<engine::SpriteRenderer> iconHand;        ///< shows what to do
    engine::AudioClipRef activateSoundEff;

    void Init(std::shared_ptr<LuckyItemInfo> kind) override;
    void OnActivate() override;
    void OnFinishActivating() override;

private:
    bool IsAtHealthBar() const override { return true; }
    void ShowHand();
};

} // namespace rvx

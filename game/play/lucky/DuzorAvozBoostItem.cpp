#include "game/play/lucky/DuzorAvozBoostItem.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/play/lucky/LuckyItemManager.h"
#include "game/play/stage/OnTapSprite.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(DuzorAvozBoostItem)
{
    BASES(LuckyItem)
    FIELDS(iconOn, iconOff, iconHand, activateSoundEff)
}

void DuzorAvozBoostItem::Init(std::shared_ptr<LuckyItemInfo> kind)
{
    LuckyItem::Init(std::move(kind));
    GetTransform().SetPosition(PlaceAtHealthBar());
    GetTransform().SetLocalScale({0.5f, 0.5f, 1});
    iconOn->GetObject().SetActive(false);
    iconOff->GetObject().SetActive(true);
    Get<OnTapSprite>()->SetEnabled(true);
    GetObject().SetActive(true);
    KillTweens(this);
    Sequence(this).Append(Fade(iconOff, 0.5f, 1)).Append(Fade(iconOff, 1, 1)).Loops(-1).Id(this);
    ShowHand();
}

/// Shows a hand that points at the star. It comes from the side of the middle of the screen, because there may be no
/// room on the other side. It keeps clear of the health bar's heart, which may lie between them and would cover it.
void DuzorAvozBoostItem::ShowHand()
{
    const float side = GetTransform().Position().y < 0 ? 1 : -1;
    const float toHeart = -GetObject().GetInParents<LuckyItemManager>()->barOffset.y * side;
    const float near = (0.5f + std::max(toHeart, 0.f) / GetTransform().LocalScale().y) * side;
    const float away = near + 0.3f * side;
    iconHand->GetTransform().SetLocalPosition({0, away, 0});
    iconHand->GetTransform().SetLocalScale({1, -side, 1});
    iconHand->GetObject().SetActive(true);
    Sequence(this)
        .Append(MoveY(iconHand, near, 0.3f))
        .Append(MoveY(iconHand, away, 0.3f))
        .Loops(10)
        .Id(this)
        .OnComplete([this] { iconHand->GetObject().SetActive(false); });
}

void DuzorAvozBoostItem::OnActivate()
{
    if (!isActivated) {
        KillTweens(this);
        iconHand->GetObject().SetActive(false);
        iconOff->GetObject().SetActive(false);
        iconOn->GetObject().SetActive(true);
        Get<OnTapSprite>()->SetEnabled(false);
        isStarted = false;
        Pulse();
        AudioManager2::Instance().PlaySFX(activateSoundEff, "");
    }
    LuckyItem::OnActivate();
}

void DuzorAvozBoostItem::OnFinishActivating()
{
    GetObject().SetActive(false);
    KillTweens(this);
}

} // namespace rvx

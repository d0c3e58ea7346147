/*
 * Turns the player's answer to the offer into the start of the play scene that waits behind it.
 * Use goes to Boost at once if an item is owned, otherwise after the advertisement. Boost and
 * Decline both end in Continue, which hides the offer and lets the result controller activate the
 * scene. While the advertisement is pending, both buttons do nothing.
 */
#include "game/menus/results/BoostOffer.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/progress/BoostEffectState.h"
#include "game/ui/loading/SceneLoadingIcon.h"

namespace rvx {

using namespace engine;

DESCRIBE(BoostOffer)
{
    FIELDS(boostType, txtNum, adsIcon)
    CALLABLE(Use, Decline)
}

void BoostOffer::OnEnabled()
{
    const int count = PlayerDataPrefs::GetBoostItemCount(boostType);
    txtNum->SetText("x" + std::to_string(count));
    txtNum->GetObject().SetActive(count >= 1);
    adsIcon->SetActive(count < 1);
}

void BoostOffer::Use()
{
    if (ad.IsWaiting())
        return;
    const int count = PlayerDataPrefs::GetBoostItemCount(boostType);
    if (count >= 1)
        return Boost();
    ad.Watch(this, [this, count] {
        PlayerDataPrefs::SetBoostItemCount(boostType, count + 1);
        Boost();
    });
}

void BoostOffer::Boost()
{
    // Must be set before the scene changes. NextLevelCorFinish skips types that are marked here.
    BoostEffectState::IsChosen(boostType) = true;
    ComingPlay::ins->boosts.push_back(boostType);
    Analytics::Design("BoostItem:" + std::string(NameOf(boostType)));
    Continue();
}

void BoostOffer::Decline()
{
    if (!ad.IsWaiting())
        Continue();
}

void BoostOffer::Continue()
{
    GetObject().SetActive(false);
    SceneLoadingIcon::Instance()->StartLoading(); // covers the screen until the play is ready
    GameResultSceneController::ins->AllowActiveScene();
}

} // namespace rvx

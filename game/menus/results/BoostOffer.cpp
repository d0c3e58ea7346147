#include "game/menus/results/BoostOffer.h"

#include "engine/app/Analytics.h"
#include "engine/object/Describe.h"
#include "game/ads/AdsManager.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/results/GameResultSceneController.h"
#include "game/progress/BoostEffectState.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(BoostOffer)
{
    FIELDS(boostType, txtNum, adsIcon)
    RUNTIME(isWaitingForAd)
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
    if (isWaitingForAd)
        return;
    const int count = PlayerDataPrefs::GetBoostItemCount(boostType);
    if (count >= 1) {
        PlayerDataPrefs::SetBoostItemCount(boostType, count - 1);
        return Boost();
    }
    auto fail = [this] {
        isWaitingForAd = false;
        ToastManager::Instance().showToast(Translated("No ads or network is not available, please try again later"));
    };
    if (!AdsManager::ins)
        return fail();
    isWaitingForAd = true;
    AdsManager::ins->ShowRewardedAd({this, [this] { Boost(); }}, {this, fail},
                                    {this, [this] { isWaitingForAd = false; }}, true);
}

void BoostOffer::Boost()
{
    if (boostType == BoostItemType::Health)
        BoostEffectState::isHealthBoost = true;
    else if (boostType == BoostItemType::GhostTap)
        BoostEffectState::isGhostTapBoost = true;
    else if (boostType == BoostItemType::DuzorAvoz)
        BoostEffectState::isDuzorAvozBoost = true;
    Analytics::Design("BoostItem:" + std::string(NameOf(boostType)));
    Continue();
}

void BoostOffer::Decline()
{
    if (!isWaitingForAd)
        Continue();
}

void BoostOffer::Continue()
{
    GetObject().SetActive(false);
    GameResultSceneController::ins->AllowActiveScene();
}

} // namespace rvx

/// Provides rewarded advertisements for tests that check what players get for watching them.
#pragma once

#include "engine/scene/Resources.h"
#include "game/ads/AdsManager.h"
#include "game/ads/LocalAdCard.h"
#include "game/ads/LocalAds.h"
#include "tests/engine/object/Probe.h"

namespace test {

/// Removes the advertisements. Does nothing if there are none.
inline void EndAds()
{
    if (rvx::AdsManager::ins)
        engine::DestroyNow(&rvx::AdsManager::ins->GetObject());
}

inline void OfferAds(const rvx::LocalAdRules& rewarded)
{
    EndAds();
    engine::Ref<engine::Object> object = engine::CreateObject("AdsManager");
    object->SetActive(false);
    engine::Ref<rvx::LocalAds> network = object->Add<rvx::LocalAds>();
    network->card = engine::Resources::Template("ads/FullScreenAd");
    network->rewarded = rewarded;
    object->Add<rvx::AdsManager>();
    object->SetActive(true);
}

/// Offers advertisements that load at once and pay the reward whenever they are closed. If `fill` is false, none can be
/// loaded.
inline void OfferAds(bool fill)
{
    OfferAds(rvx::LocalAdRules{fill, 0, 0});
    Frames(5);
}

inline void CloseAd()
{
    Frames(5);
    ASSERT_TRUE(engine::FindFirst<rvx::LocalAdCard>());
    engine::FindFirst<rvx::LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
}

} // namespace test

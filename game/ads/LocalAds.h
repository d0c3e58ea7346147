/// Advertisements without a network: cards for our own songs, which can be watched, skipped or fail. Rewarded ones are
/// available by default, because players ask for them. The others must be switched on:
///
///     call LocalAds.SwitchOn banner
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/ads/AdsNetwork.h"

namespace rvx {

class LocalAdCard;

/// How the advertisements of one format behave.
struct LocalAdRules {
    void Describe(engine::Describer&);

    bool fill = false;               ///< if false, none can be loaded
    float loadDelay = 1, length = 5; ///< seconds of real time
    bool paysReward = true;
    bool failsToShow = false;
};

class LocalAds : public engine::Component, public IAdsNetwork {
public:
    void Describe(engine::Describer&);

    LocalAdRules interstitial, rewarded{.fill = true}, rewardedInterstitial, appOpen, banner;
    engine::Ref<engine::Object> card;        ///< template of the full-screen cards
    engine::Ref<engine::Object> bannerStrip; ///< template of the banners

    /// Returns true if there is no other network, so that players only see cards for our own songs.
    static bool AreAll() { return bool(inUse); }

    /// Makes a format available. Formats have the names of the fields above.
    void SwitchOn(const std::string& format);

    void Start(std::function<void()> ready) override;
    void Load(AdFormat format, const std::string& unitId, Loaded loaded) override;
    std::shared_ptr<BannerView> LoadBanner(const std::string& unitId, bool isCollapsible) override;
    void SetVolume(float) override {} // the cards are silent

private:
    const LocalAdRules& RulesOf(AdFormat format) const;
    void After(float seconds, std::function<void()> run);

    static inline engine::Ref<LocalAds> inUse;
};

} // namespace rvx

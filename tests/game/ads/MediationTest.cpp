/*
 * Holds the usual network and the mediation network to the same promises: one answer for each
 * request, replacements without a new request, and no harm from a failed show. The test parameter
 * sets a switch in GameConfig, and the manager that OfferAds creates afterwards becomes a
 * MediationAdsManager if it is on. Both kinds draw on the same LocalAds, so the tests set rules
 * there and read the answers from `notes`.
 */
#include "game/ads/AppOpenAdsManager.h"
#include "game/ads/MediationAdsManager.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/game/ads/OfferAds.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Runs each test with both kinds of networks: the usual one and the mediation network.
class AnyNetwork : public UiTest, public testing::WithParamInterface<bool> {
protected:
    // The switch must be set before OfferAds, because it decides which manager AdsManager::ins
    // refers to. The network is fetched from that manager afterwards.
    AnyNetwork()
    {
        GameConfig::IS_FORCE_SHOW_OSTRA_ADS = GetParam();
        OfferAds(true);
        network = AdsManager::ins->Get<LocalAds>();
    }
    ~AnyNetwork() override
    {
        EndAds();
        GameConfig::IS_FORCE_SHOW_OSTRA_ADS = 0;
        BannerArea::heightDevideWidth = 0;
    }
    OwnedCall Noting(const char* note)
    {
        return {AdsManager::ins, [this, note] { notes += note; }};
    }
    std::string Take() { return std::exchange(notes, ""); }

    TestFolder folder;
    Ref<LocalAds> network;
    std::string notes;
};

// Bool gives false and true, so each test below runs twice.
INSTANTIATE_TEST_SUITE_P(, AnyNetwork, testing::Bool());

} // namespace

TEST_P(AnyNetwork, EachRequestHasOneAnswer)
{
    // Makes sure that the parameter really selected the kind of manager, or both runs would test
    // the same one.
    EXPECT_EQ(bool(AdsManager::ins.As<MediationAdsManager>()), GetParam());
    struct Case {
        const char* name;
        LocalAdRules rules;
        std::string answer;
    };
    // The card is closed after about five frames. A length of 0 is over by then, a length of 5
    // seconds is not.
    const Case cases[] = {
        {"watched", {.fill = true, .loadDelay = 0, .length = 0}, "paid "},
        {"skipped", {.fill = true, .loadDelay = 0, .length = 5}, "skipped "},
        {"not shown", {.fill = true, .loadDelay = 0, .failsToShow = true}, "failed "},
        {"none", {.fill = false, .loadDelay = 0}, "failed "},
    };
    for (const Case& ad : cases) {
        // Each case gets a new manager and a new network. The `network` of the fixture belongs to
        // the destroyed object from here on and must not be used in this loop.
        EndAds();
        OfferAds(ad.rules);
        // The overload that takes rules doesn't step the world, so the load needs these frames.
        Frames(5);
        AdsManager::ins->ShowRewardedAd(Noting("paid "), Noting("failed "), Noting("skipped "));
        Frames(5);
        if (Ref<LocalAdCard> card = FindFirst<LocalAdCard>())
            card->OnBtnCloseClick();
        // An answer that came twice would show up in this time as a second word.
        Seconds(2);
        EXPECT_EQ(Take(), ad.answer) << ad.name;
        EXPECT_FALSE(AdsManager::ins->isShowingRewardAds) << ad.name;
    }
}

TEST_P(AnyNetwork, InterstitialsAndBannersCome)
{
    network->interstitial = network->banner = {.fill = true, .loadDelay = 0, .length = 0};
    // OfferAds provides only the template of the card, so the one for the strip is set here.
    network->bannerStrip = Resources::Template("ads/Banner");
    AdsManager::ins->RequestInterstitial();
    AdsManager::ins->RequestBanner();
    // The second pass makes no request of its own, so it succeeds only if the manager loaded a
    // replacement.
    for (const char* which : {"the first", "the next"}) {
        Seconds(31);
        AdsManager::ins->ShowAdsAndLoading(
            true, [this](bool isShown) { notes += isShown ? "shown " : "none "; }, Noting("closed "));
        CloseAd();
        Seconds(0.5);
        EXPECT_EQ(Take(), "shown closed ") << which;
    }
    AdsManager::ins->showBannerView(false);
    Frames(2);
    // The two kinds have banners of slightly different shape: 168 / 1080 is about 0.1556, not
    // 0.15625.
    EXPECT_FLOAT_EQ(BannerArea::heightDevideWidth, GetParam() ? 0.15625f : 168 / 1080.0f);
}

/// The mediation network shows a rewarded video instead, which pays when it begins. It must not pay again at its end.
TEST_P(AnyNetwork, RewardedInterstitialsPayOnce)
{
    network->rewardedInterstitial = {.fill = true, .loadDelay = 0, .length = 0};
    AdsManager::ins->RequestRewardedInterstitial();
    Frames(5);
    AdsManager::ins->ShowRewardedInterstitialAd(Noting("paid "), Noting("failed "), Noting("skipped "));
    Frames(5);
    // Reads `notes` without clearing them, so that the last check sees the whole course and would
    // find a second "paid ".
    EXPECT_EQ(notes, GetParam() ? "paid " : "");
    CloseAd();
    EXPECT_EQ(Take(), "paid ");
}

/// Tests advertisements that are shown when the player returns to the program. tests/drives/app-open.drive checks when
/// they are shown.
TEST_P(AnyNetwork, OneThatCantBeSeenAtTheReturnDoesNoHarm)
{
    PlayerDataPrefs::SetNumberTimePlayGame(5);
    network->appOpen = {.fill = true, .loadDelay = 0, .failsToShow = true};
    Ref<AppOpenAdsManager> returns = AdsManager::ins->GetObject().Add<AppOpenAdsManager>();
    returns->AppOpen_LoadAds();
    Frames(3);
    // The advertisement counts as available, because its failure shows only when it is opened.
    EXPECT_TRUE(returns->AppOpen_IsAdAvailable(false));
    returns->AppOpen_ShowAdIfAvailable(false);
    Frames(5);
    EXPECT_FALSE(FindFirst<LocalAdCard>());
    network->appOpen.failsToShow = false;
    returns->AppOpen_ShowAdIfAvailable(false); // this one was loaded while failsToShow was set, and fails too
    Frames(5);
    // The third try is the first with an advertisement loaded after the rule changed. Nothing here
    // asks for a new load, so each failed show must have started one itself.
    returns->AppOpen_ShowAdIfAvailable(false);
    Frames(5);
    EXPECT_TRUE(FindFirst<LocalAdCard>());
    CloseAd();

    SetWallClock(UtcNow() + TimeSpan::FromSeconds(4 * 3600));
    EXPECT_FALSE(returns->AppOpen_IsAdAvailable(false)) << "an advertisement must expire after 4 hours";
    SetWallClock({});
}

#include "game/ads/AdsManager.h"

#include "engine/base/BuildFolders.h"
#include "engine/object/Time.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsData.h"
#include "game/ads/LocalAdCard.h"
#include "game/ads/LocalAds.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/ui/layout/BannerArea.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Ads : public WorldTest {
protected:
    Ads()
    {
        World::Get().SetStepped(true);
        Screen::Fit(540, 960);
        Resources::SetFolder(ContentFolder());
        Ref<Object> object = CreateObject("AdsManager");
        object->SetActive(false);
        network = object->Add<LocalAds>();
        network->card = Resources::Template("ads/FullScreenAd");
        network->bannerStrip = Resources::Template("ads/Banner");
        manager = object->Add<AdsManager>();
        object->SetActive(true);
    }
    ~Ads() override
    {
        DestroyNow(&manager->GetObject());
        for (auto& card : FindAll<LocalAdCard>())
            DestroyNow(&card->GetObject());
        Frames();
        BannerArea::heightDevideWidth = 0;
        World::Get().SetStepped(false);
        Resources::SetFolder(GetFolders().data);
    }

    static void Wait(double seconds) { Frames(int(seconds * 60)); }
    OwnedCall Noting(const std::string& note)
    {
        return {manager, [this, note] { notes += note + " "; }};
    }
    void AskForReward() { manager->ShowRewardedAd(Noting("paid"), Noting("failed"), Noting("skipped")); }
    void AskForInterstitial(bool isMain = true)
    {
        manager->ShowAdsAndLoading(
            isMain, [this](bool isShown) { notes += isShown ? "shown " : "none "; }, Noting("closed"));
    }
    /// Nothing of it may come inside a call.
    std::string Take() { return std::exchange(notes, ""); }

    TestFolder folder;
    Ref<LocalAds> network;
    Ref<AdsManager> manager;
    std::string notes;
};

} // namespace

TEST_F(Ads, RewardedOnesAreWatchedSkippedOrFail)
{
    struct Case {
        const char* name;
        bool fill, fails;
        double watched;
        std::string at_once, later;
    };
    const Case cases[] = {
        {"watched", true, false, 5.1, "", "paid "},
        {"skipped", true, false, 2, "", "skipped "},
        {"not shown", true, true, 0, "", "failed "},
        {"none", false, false, 0, "failed ", ""},
    };
    for (const Case& ad : cases) {
        network->rewarded.fill = ad.fill;
        network->rewarded.failsToShow = ad.fails;
        manager->RequestRewardedVideo();
        Wait(1.2);
        AskForReward();
        EXPECT_EQ(Take(), ad.at_once) << ad.name;
        EXPECT_EQ(manager->isShowingRewardAds, ad.fill) << ad.name;
        Frames(2);
        if (Ref<LocalAdCard> card = FindFirst<LocalAdCard>()) {
            Time::SetScale(0); // the play that it interrupts stands still
            Wait(ad.watched);
            EXPECT_EQ(Take(), "") << "it ends when the player closes it";
            card->OnBtnCloseClick();
            card->OnBtnCloseClick();
            EXPECT_EQ(Take(), "") << ad.name;
            Time::SetScale(1);
        }
        Frames(5);
        EXPECT_EQ(Take(), ad.later) << ad.name;
        EXPECT_FALSE(manager->isShowingRewardAds) << ad.name;
        EXPECT_FALSE(FindFirst<LocalAdCard>()) << ad.name;
        Wait(2);
        EXPECT_EQ(Take(), "") << ad.name;
    }
}

TEST_F(Ads, OthersTakeThePlaceOfAMissingRewardedOne)
{
    network->rewarded.fill = false;
    network->interstitial.fill = true;
    Wait(2);
    AskForReward();
    Frames(2);
    ASSERT_TRUE(FindFirst<LocalAdCard>());
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "paid ") << "whoever closes an interstitial has seen it";

    network->rewardedInterstitial.fill = true;
    manager->RequestRewardedInterstitial();
    Wait(1.2);
    AskForReward();
    Frames(2);
    Wait(3);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "skipped ");
}

/// Two fingers press two buttons, and there is a second advertisement.
TEST_F(Ads, ASecondRequestDoesntSpoilTheFirst)
{
    network->rewarded.fill = network->rewardedInterstitial.fill = true;
    manager->RequestRewardedInterstitial();
    Wait(2);
    AskForReward();
    Frames(2);
    manager->ShowRewardedAd(Noting("2paid"), Noting("2failed"), Noting("2skipped"));
    EXPECT_EQ(Take(), "2failed ");
    EXPECT_TRUE(manager->isShowingRewardAds);
    Wait(5.1);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "paid ");

    network->interstitial.fill = true;
    manager->RequestInterstitial();
    Wait(31);
    AskForInterstitial();
    Frames(2);
    AskForInterstitial();
    EXPECT_EQ(Take(), "shown none ");
    EXPECT_TRUE(manager->isShowingFullVideoAds) << "a page would play on behind it";
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "closed ");
    EXPECT_FALSE(manager->isShowingFullVideoAds);
}

TEST_F(Ads, AnswersForAScreenThatIsGoneAreDropped)
{
    network->rewarded.fill = true;
    Wait(2);
    Ref<Object> screen = CreateObject("Screen");
    manager->ShowRewardedAd({screen, [this] { notes += "paid"; }}, {}, {});
    Frames(2);
    World::Get().SwitchScene("Next", [] {});
    Frames();
    ASSERT_TRUE(FindFirst<LocalAdCard>()) << "it goes on over the next scene";
    Wait(5.1);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "");
    EXPECT_FALSE(manager->isShowingRewardAds);
}

TEST_F(Ads, InterstitialsKeepTheirPace)
{
    AskForInterstitial();
    EXPECT_EQ(Take(), "none ");
    EXPECT_FALSE(manager->isShowingFullVideoAds);

    network->interstitial.fill = true;
    manager->RequestInterstitial();
    Wait(31);
    for (bool isMain : {true, false}) {
        AskForInterstitial(isMain);
        EXPECT_EQ(Take(), "shown ");
        EXPECT_TRUE(manager->isShowingFullVideoAds);
        Frames(2);
        FindFirst<LocalAdCard>()->OnBtnCloseClick();
        EXPECT_EQ(Take(), "");
        Frames(5);
        EXPECT_EQ(Take(), "closed ");
        EXPECT_FALSE(manager->isShowingFullVideoAds);
        Wait(9);
        AskForInterstitial();
        Wait(2);
        AskForInterstitial(false);
        EXPECT_EQ(Take(), "none none ");
        Wait(20);
    }
    network->interstitial.failsToShow = true;
    manager->RequestInterstitial();
    Wait(1.2);
    AskForInterstitial();
    Frames(5);
    EXPECT_EQ(Take(), "shown closed ") << "the road goes on all the same";
}

TEST_F(Ads, UsedUpOnesAreReplaced)
{
    network->rewarded.fill = true;
    Wait(1.2);
    EXPECT_TRUE(manager->IsRewardedVideoReady());
    const int minutes = std::exchange(GameConfig::ADMOB_ADS_EXPIRED_MINUTES, 1);
    SetWallClock(UtcNow() + TimeSpan::FromSeconds(61));
    EXPECT_FALSE(manager->IsRewardedVideoReady());
    World::Get().NotifyPaused(false);
    Wait(1.2);
    EXPECT_TRUE(manager->IsRewardedVideoReady());
    for (int seconds = 0; seconds < 150; ++seconds) { // who stays in the program has one at any moment, too
        SetWallClock(UtcNow() + TimeSpan::FromSeconds(1));
        Wait(1);
        EXPECT_TRUE(manager->IsRewardedVideoReady()) << seconds;
    }
    SetWallClock({});
    GameConfig::ADMOB_ADS_EXPIRED_MINUTES = minutes;
}

TEST_F(Ads, BannersMoveWhatStandsAboveThem)
{
    auto canvas = CreateObject("Canvas");
    canvas->Add<Canvas>();
    canvas->Add<CanvasScaler>();
    Ref<Object> strip = CreateObject("Strip", canvas), list = CreateObject("List", canvas);
    for (auto& element : {strip, list}) {
        element->transform.MakeRect();
        element->transform.SetShape(
            {.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}, .sizeDelta = {0, 40}});
    }
    Ref<BannerArea> area = strip->Add<BannerArea>();
    area->listReposition = {nullptr, list};
    int changes = 0;
    area->onSizeChanged.Add([&] { ++changes; });
    Frames();
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 10);
    EXPECT_EQ(changes, 1);

    network->SwitchOn("banner");
    manager->showBannerView(false);
    Wait(2);
    EXPECT_TRUE(manager->IsBannerDisplayed());
    EXPECT_FLOAT_EQ(manager->GetBannerWidth(), 540);
    EXPECT_FLOAT_EQ(manager->GetBannerHeight(), 84);
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 178);
    EXPECT_FLOAT_EQ(list->transform.Shape()->OffsetMin().y, 178);
    EXPECT_EQ(changes, 2);

    manager->hideBannerView(false);
    EXPECT_TRUE(manager->IsBannerDisplayed()) << "only plays before the configured number hide it";
    manager->hideBannerView(true);
    Frames(2);
    EXPECT_FALSE(manager->IsBannerDisplayed());
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 10);
}

TEST_F(Ads, ABannerThatIsHiddenOnItsWayStaysAway)
{
    Wait(2); // there was none at the start
    network->SwitchOn("banner");
    manager->showBannerView(false);
    manager->hideBannerView(true);
    Wait(2);
    EXPECT_FALSE(manager->IsBannerDisplayed());
    EXPECT_FALSE(FindFirst<Canvas>()) << "it would lie over the shapes of a play";
    manager->showBannerView(false);
    EXPECT_TRUE(manager->IsBannerDisplayed());
}

TEST_F(Ads, UnitsFollowTheConfiguration)
{
    AdsData::Instance();
    GameConfig::ADMOB_FULL_ID = "new";
    EXPECT_EQ(AdsData::Instance().admob_full_video_id, "new");
    GameConfig::ADMOB_FULL_ID = "";
    EXPECT_EQ(AdsData::Instance().admob_full_video_id, "new");
}

/// Leaves pictures in the build folder.
TEST_F(Ads, TheCardFitsEveryScreen)
{
    for (auto [width, height] : {std::pair(540, 960), std::pair(960, 540), std::pair(720, 960)}) {
        auto display = std::move(*Display::Open({.width = width, .height = height, .offscreen = true}));
        network->rewarded.fill = network->banner.fill = true;
        manager->RequestRewardedVideo();
        manager->showBannerView(false);
        Frames(6, 0.25);
        auto takePicture = [&](const char* name) {
            EXPECT_TRUE(display->ReadScreen().WritePng(fmt::format("{}/ads-{}-{}.png", BuildFolder(), width, name)));
        };
        takePicture("banner");
        AskForReward();
        Frames(8, 0.25);
        takePicture("running");
        Frames(14, 0.25);
        takePicture("over");
        Ref<Object> card = &FindFirst<LocalAdCard>()->GetObject();
        const Vec2 button = Canvas::ScreenPoint(*card->Find("Close"));
        EXPECT_TRUE(Rect(60, 30, float(width) - 120, float(height) - 60).Contains(button)) << width;
        card->Get<LocalAdCard>()->OnBtnCloseClick();
        Frames(5);
    }
}

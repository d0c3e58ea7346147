/*
 * Checks how an AdsManager asks for, shows and ends advertisements, with LocalAds as a network
 * whose behaviour each test sets through rules such as `fill` and `failsToShow`. The fixture puts
 * both on one object in a world that is stepped by hand, so time passes only through Frames and
 * Wait. A typical test sets the rules, requests, waits for the load, asks for the advertisement,
 * steps until the card is there, closes it and steps again until the answer arrives. Callbacks
 * append words to `notes`, and Take returns and clears them, so each check sees just the answers
 * since the one before.
 */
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
#include "game/data/SettingController.h"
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
        // The object stays inactive while it is put together, so the network has its templates
        // before activation starts anything.
        object->SetActive(false);
        network = object->Add<LocalAds>();
        network->card = Resources::Template("ads/FullScreenAd");
        network->bannerStrip = Resources::Template("ads/Banner");
        manager = object->Add<AdsManager>();
        object->SetActive(true);
    }
    ~Ads() override
    {
        // A test may end with its card still open, as the one about the singers does. Cards are
        // not removed together with the manager's object, so they are looked up and destroyed one
        // by one.
        DestroyNow(&manager->GetObject());
        for (auto& card : FindAll<LocalAdCard>())
            DestroyNow(&card->GetObject());
        Frames();
        // This value is static. The ratio of a banner shown in one test would otherwise shape the
        // layout of the next.
        BannerArea::heightDevideWidth = 0;
        World::Get().SetStepped(false);
        Resources::SetFolder(GetFolders().data);
    }

    // Counts 60 frames to a second and cuts off the fraction: 1.2 seconds are 72 frames.
    static void Wait(double seconds) { Frames(int(seconds * 60)); }
    // The manager owns the call, so the answer can arrive as long as the manager exists. The blank
    // after each word makes a double answer visible as "paid paid ".
    OwnedCall Noting(const std::string& note)
    {
        return {manager, [this, note] { notes += note + " "; }};
    }
    void AskForReward() { manager->ShowRewardedAd(Noting("paid"), Noting("failed"), Noting("skipped")); }
    // The first callback tells whether an advertisement comes up, the second one that it was
    // closed. After "none " no "closed " follows.
    void AskForInterstitial(bool isMain = true)
    {
        manager->ShowAdsAndLoading(
            isMain, [this](bool isShown) { notes += isShown ? "shown " : "none "; }, Noting("closed"));
    }
    /// Returns the names of the callbacks that ran since the last call.
    std::string Take() { return std::exchange(notes, ""); }

    TestFolder folder;
    Ref<LocalAds> network;
    Ref<AdsManager> manager;
    std::string notes;
};

} // namespace

TEST_F(Ads, RewardedOnesAreWatchedSkippedOrFail)
{
    // `at_once` is what was noted by the time ShowRewardedAd returns, `later` what was noted a few
    // frames after the card was closed or failed to show.
    struct Case {
        const char* name;
        bool fill, fails;
        double watched;
        std::string at_once, later;
    };
    // The watched times lie on both sides of the length that earns the reward: 5.1 seconds are
    // enough, 2 are not.
    const Case cases[] = {
        {"watched", true, false, 5.1, "", "paid "},
        {"skipped", true, false, 2, "", "skipped "},
        {"not shown", true, true, 0, "", "failed "},
        {"none", false, false, 0, "failed ", ""},
    };
    for (const Case& ad : cases) {
        // The rules are set before the request, so that the advertisement loaded in the following
        // 1.2 seconds obeys them.
        network->rewarded.fill = ad.fill;
        network->rewarded.failsToShow = ad.fails;
        manager->RequestRewardedVideo();
        Wait(1.2);
        AskForReward();
        EXPECT_EQ(Take(), ad.at_once) << ad.name;
        // The flag is also true for the one that fails to show, because that failure becomes known
        // only in a later frame.
        EXPECT_EQ(manager->isShowingRewardAds, ad.fill) << ad.name;
        // The card needs up to two frames to appear. In the two cases that fail there is none, and
        // the block is left out.
        Frames(2);
        if (Ref<LocalAdCard> card = FindFirst<LocalAdCard>()) {
            Time::SetScale(0); // as in a paused play: the advertisement must run all the same
            Wait(ad.watched);
            EXPECT_EQ(Take(), "") << "no callback may run before the player closes the advertisement";
            card->OnBtnCloseClick();
            // A second tap on the button must not lead to a second answer: `later` holds a single
            // word.
            card->OnBtnCloseClick();
            // Closing doesn't run the callback within the click. It follows in one of the next
            // frames.
            EXPECT_EQ(Take(), "") << ad.name;
            // The scale is global, so it must be back at 1 before the next pass and the next test.
            Time::SetScale(1);
        }
        Frames(5);
        EXPECT_EQ(Take(), ad.later) << ad.name;
        EXPECT_FALSE(manager->isShowingRewardAds) << ad.name;
        EXPECT_FALSE(FindFirst<LocalAdCard>()) << ad.name;
        // Leaves time for a late second answer, which the check would then find.
        Wait(2);
        EXPECT_EQ(Take(), "") << ad.name;
    }
}

// Follows the order in which the manager falls back: first to a rewarded interstitial if one is
// loaded, then to a plain interstitial.
TEST_F(Ads, OthersTakeThePlaceOfAMissingRewardedOne)
{
    network->rewarded.fill = false;
    network->interstitial.fill = true;
    // The test makes no request here. The manager loads the interstitial by itself, and 2 seconds
    // are enough for that and for the rewarded request to fail.
    Wait(2);
    AskForReward();
    Frames(2);
    ASSERT_TRUE(FindFirst<LocalAdCard>());
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "paid ") << "an interstitial must pay the reward as soon as it is closed";

    network->rewardedInterstitial.fill = true;
    manager->RequestRewardedInterstitial();
    Wait(1.2);
    AskForReward();
    Frames(2);
    // 3 seconds are too short to earn the reward. A plain interstitial would have paid even so,
    // hence "skipped " proves that the rewarded interstitial was chosen.
    Wait(3);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "skipped ");
}

/// Two fingers can press two buttons at once. The second request must fail, even if another advertisement is loaded.
TEST_F(Ads, ASecondRequestDoesntSpoilTheFirst)
{
    // Both kinds are loaded, so the second request could be served from the other one. It must be
    // refused nevertheless.
    network->rewarded.fill = network->rewardedInterstitial.fill = true;
    manager->RequestRewardedInterstitial();
    Wait(2);
    AskForReward();
    Frames(2);
    // The digit in front tells the answers of this request from those of the first one.
    manager->ShowRewardedAd(Noting("2paid"), Noting("2failed"), Noting("2skipped"));
    EXPECT_EQ(Take(), "2failed ");
    // The refusal must not clear the flag that belongs to the first advertisement.
    EXPECT_TRUE(manager->isShowingRewardAds);
    Wait(5.1);
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "paid ");

    network->interstitial.fill = true;
    manager->RequestInterstitial();
    // Interstitials keep a distance in time from one another; after 31 seconds the next one is
    // allowed.
    Wait(31);
    AskForInterstitial();
    Frames(2);
    AskForInterstitial();
    EXPECT_EQ(Take(), "shown none ");
    EXPECT_TRUE(manager->isShowingFullVideoAds)
        << "must stay true while the first interstitial is shown, or a web page behind it goes on playing";
    FindFirst<LocalAdCard>()->OnBtnCloseClick();
    Frames(5);
    EXPECT_EQ(Take(), "closed ");
    EXPECT_FALSE(manager->isShowingFullVideoAds);
}

// The callback belongs to an object of the scene, which goes away while the advertisement is open.
// The reward call must then be dropped, while the manager still ends the advertisement properly.
TEST_F(Ads, AnswersForAScreenThatIsGoneAreDropped)
{
    network->rewarded.fill = true;
    Wait(2);
    Ref<Object> screen = CreateObject("Screen");
    manager->ShowRewardedAd({screen, [this] { notes += "paid"; }}, {}, {});
    Frames(2);
    World::Get().SwitchScene("Next", [] {});
    Frames();
    ASSERT_TRUE(FindFirst<LocalAdCard>()) << "the advertisement must stay open when the scene changes";
    // Watched long enough to earn the reward, so an empty result can only mean that the call was
    // dropped and not that the player skipped.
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
    // The second pass shows that the same distance in time also holds for requests with `isMain`
    // false.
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
        // About 9 seconds after closing, a main request is refused, and about 11 seconds after it
        // another one with `isMain` false. The last wait brings the total to 31 seconds, when the
        // next pass succeeds.
        Wait(9);
        AskForInterstitial();
        Wait(2);
        AskForInterstitial(false);
        EXPECT_EQ(Take(), "none none ");
        Wait(20);
    }
    // "shown " is answered before the failure is known. "closed " must therefore still follow, or
    // whoever waits for it would never continue.
    network->interstitial.failsToShow = true;
    manager->RequestInterstitial();
    Wait(1.2);
    AskForInterstitial();
    Frames(5);
    EXPECT_EQ(Take(), "shown closed ") << "the game must go on if an advertisement fails to show";
}

TEST_F(Ads, UsedUpOnesAreReplaced)
{
    network->rewarded.fill = true;
    Wait(1.2);
    EXPECT_TRUE(manager->IsRewardedVideoReady());
    // Shortens the life of an advertisement to one minute and keeps the old setting, which is
    // restored at the end.
    const int minutes = std::exchange(GameConfig::ADMOB_ADS_EXPIRED_MINUTES, 1);
    // Only the wall clock jumps, by one second more than the life of 60 seconds. No frame runs, so
    // the manager gets no chance to load another one before the check.
    SetWallClock(UtcNow() + TimeSpan::FromSeconds(61));
    EXPECT_FALSE(manager->IsRewardedVideoReady());
    // Reports the return to the program, upon which the manager must replace what has expired.
    World::Get().NotifyPaused(false);
    Wait(1.2);
    EXPECT_TRUE(manager->IsRewardedVideoReady());
    // Advertisements are also replaced in time while the player stays in the program.
    for (int seconds = 0; seconds < 150; ++seconds) {
        // Expiry follows the wall clock and loading follows the frames, so each pass moves both by
        // one second. 150 passes cover more than two lives of 60 seconds, and a replacement must
        // be ready each time before the old one runs out.
        SetWallClock(UtcNow() + TimeSpan::FromSeconds(1));
        Wait(1);
        EXPECT_TRUE(manager->IsRewardedVideoReady()) << "no advertisement is ready after " << seconds << " s";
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
        // Both elements stand on the lower edge with a height of 40. As the pivot is at the
        // bottom, a change in height moves only the upper edge.
        element->transform.SetShape(
            {.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}, .sizeDelta = {0, 40}});
    }
    Ref<BannerArea> area = strip->Add<BannerArea>();
    // The list may contain empty entries, which must be passed over.
    area->listReposition = {nullptr, list};
    int changes = 0;
    area->onSizeChanged.Add([&] { ++changes; });
    Frames();
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 10);
    // Fitting the strip from 40 to 10 units counts as the first change.
    EXPECT_EQ(changes, 1);

    network->SwitchOn("banner");
    manager->showBannerView(false);
    Wait(2);
    EXPECT_TRUE(manager->IsBannerDisplayed());
    EXPECT_FLOAT_EQ(manager->GetBannerWidth(), 540);
    EXPECT_FLOAT_EQ(manager->GetBannerHeight(), 84);
    // The banner is 84 pixels high. At two canvas units to the pixel that makes 168, and the 10
    // units the strip has without a banner come on top. The list is lifted by the same 178.
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 178);
    EXPECT_FLOAT_EQ(list->transform.Shape()->OffsetMin().y, 178);
    // Just one more change is reported, although about 120 frames have passed.
    EXPECT_EQ(changes, 2);

    manager->hideBannerView(false);
    EXPECT_TRUE(manager->IsBannerDisplayed())
        << "without force, the banner is only hidden before the configured number of songs was played";
    manager->hideBannerView(true);
    Frames(2);
    EXPECT_FALSE(manager->IsBannerDisplayed());
    EXPECT_FLOAT_EQ(strip->transform.Size().y, 10);
}

TEST_F(Ads, ABannerThatIsHiddenOnItsWayStaysAway)
{
    Wait(2); // the request from the start of the program fails in this time
    network->SwitchOn("banner");
    manager->showBannerView(false);
    // Hides the banner while it is still loading. The load goes on, but its end must not bring the
    // banner up.
    manager->hideBannerView(true);
    Wait(2);
    EXPECT_FALSE(manager->IsBannerDisplayed());
    EXPECT_FALSE(FindFirst<Canvas>()) << "a hidden banner that arrives late must not cover the notes of a play";
    // No wait follows: the banner that arrived while hidden was kept and can be displayed at once.
    manager->showBannerView(false);
    EXPECT_TRUE(manager->IsBannerDisplayed());
}

TEST_F(Ads, UnitsFollowTheConfiguration)
{
    // Fetches the data once before the setting changes, so that the check covers a change made
    // afterwards and not the first reading.
    AdsData::Instance();
    GameConfig::ADMOB_FULL_ID = "new";
    EXPECT_EQ(AdsData::Instance().admob_full_video_id, "new");
    GameConfig::ADMOB_FULL_ID = "";
    EXPECT_EQ(AdsData::Instance().admob_full_video_id, "new");
}

TEST_F(Ads, TheCardNamesTheSingersInThePlayersLanguage)
{
    constexpr int Japanese = 5;
    const int before = SettingController::CurrentLanguage;
    // The language is static and must be set before the card is created, then restored for later
    // tests.
    SettingController::CurrentLanguage = Japanese;
    network->rewarded.fill = true;
    manager->RequestRewardedVideo();
    Wait(1.2);
    AskForReward();
    Frames(2);
    EXPECT_TRUE(FindFirst<LocalAdCard>()->text->Text().ends_with("ピップ"));
    SettingController::CurrentLanguage = before;
}

/// Also writes pictures of the advertisements to the build folder.
TEST_F(Ads, TheCardFitsEveryScreen)
{
    // An upright window, a wide one and one with the proportions 3:4.
    for (auto [width, height] : {std::pair(540, 960), std::pair(960, 540), std::pair(720, 960)}) {
        auto display = std::move(*Display::Open({.width = width, .height = height, .offscreen = true}));
        network->rewarded.fill = network->banner.fill = true;
        manager->RequestRewardedVideo();
        manager->showBannerView(false);
        // The second argument is the length of a frame: 6 frames of 0.25 seconds give 1.5 seconds
        // for loading. The 8 frames further down make 2 seconds, when the card is still running,
        // and 14 more make 5.5, when it is over.
        Frames(6, 0.25);
        // Names each file by width and state, such as ads-540-banner.png, so the three sizes don't
        // overwrite one another.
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
        // Keeps 60 pixels free at the sides and 30 above and below. In a window of 540 by 960, x
        // must lie between 60 and 480 and y between 30 and 930.
        EXPECT_TRUE(Rect(60, 30, float(width) - 120, float(height) - 60).Contains(button))
            << "the close button is too near to the edge of a window with width " << width;
        // The card must be gone before the next pass, whose FindFirst could otherwise return this
        // one.
        card->Get<LocalAdCard>()->OnBtnCloseClick();
        Frames(5);
    }
}

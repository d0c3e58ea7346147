/*
 * Follows banners from a raw server record through the stored cache and counters to the places on
 * a screen. The first two tests work on storage and on converted records without a scene; the
 * others build a screen on BannerScreen, let frames and requests run, and look at which objects
 * are active. Storage, the wall clock, the configuration and the static fields of the banner
 * classes outlive a screen, so a second OpenScreen in a test acts as a second visit in the same
 * run. The fixtures therefore have to put shared state back when a test ends.
 */
#include "engine/app/Device.h"
#include "engine/input/Clipboard.h"
#include "engine/ui/Canvas.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/RemoteConfig.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/banners/BannerAds.h"
#include "game/menus/banners/CloudAdsBannerController.h"
#include "game/menus/banners/LocalAdsBannerController.h"
#include "game/online/AdsBannerApiService.h"
#include "tests/game/levels/TestLevels.h"
#include "tests/game/online/Online.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

AdsBannerStorage& Storage() { return ApplicationStorageFactory::Instance().AdsBannerStorage; }

// Writes the counters as "id:viewed/clicked " in their stored order, so one comparison covers ids,
// numbers and order. An entry ends with a space, and a banner with an empty id appears as ":1/0 ".
std::string Text(const AdsBannerStorage::Counters& counters)
{
    std::string text;
    for (const BannerCounter& counter : counters)
        text += fmt::format("{}:{}/{} ", counter.bannerId, counter.viewed, counter.clicked);
    return text;
}

class Banners : public LevelTest {
protected:
    // Drops the time that DaysPass has set, or later tests would run on a shifted clock.
    ~Banners() override { SetWallClock({}); }
    // Starts from the time that is already shifted, so calls add up: 0.99 and then 0.02 days make
    // 1.01 days. A day is counted as 86400 seconds.
    static void DaysPass(double days) { SetWallClock(UtcNow() + TimeSpan::FromSeconds(days * 86400)); }
};

RawCloudAdsBanner Raw(std::string id, std::string adsId, std::string url = "")
{
    RawCloudAdsBanner raw;
    raw.id = std::move(id);
    raw.adsId = std::move(adsId);
    raw.url = std::move(url);
    return raw;
}

} // namespace

TEST_F(Banners, AreCountedUntilTheServerHasHeard)
{
    // A repeated id adds to its first entry instead of making a second one, and an empty id is
    // counted like any other. The order is that of the first view: A, B, then the empty one.
    Storage().RecordBannerViews({"A", "B", "A", ""});
    Storage().MarkBannerClicked("B");
    Storage().MarkBannerClicked("B");
    EXPECT_EQ(Text(Storage().GetBannerCounters()), "A:2/0 B:1/2 :1/0 ");
    EXPECT_TRUE(Storage().IsBannerClicked("B"));
    EXPECT_FALSE(Storage().IsBannerClicked("A"));

    // Taking empties the storage, so the same counts can't be sent twice. What is taken has to be
    // given back if sending fails.
    const auto taken = Storage().TakeBannerCounters();
    EXPECT_TRUE(Storage().TakeBannerCounters().empty());
    // This view arrives while the old counts are away. Giving back must add to it, not replace it:
    // 1 new view of A and 2 old ones make 3, while B returns with its 1 view and 2 clicks.
    Storage().RecordBannerViews({"A"});
    Storage().GiveBackBannerCounters(taken);
    EXPECT_EQ(Text(Storage().GetBannerCounters()), "A:3/0 B:1/2 :1/0 ");

    // 200 new ids are far more than the storage keeps. It stops at 100 entries, so the counters
    // can't grow without end while no server takes them.
    for (int i = 0; i < 200; ++i)
        Storage().RecordBannerViews({std::to_string(i)});
    EXPECT_EQ(Storage().GetBannerCounters().size(), 100u);

    EXPECT_TRUE(Storage().CanSubmitBannerEvents());
    Storage().SaveEventSubmissionDate();
    // The pause between two submissions is one day: 0.99 days are too few, 1.01 are enough.
    DaysPass(0.99);
    EXPECT_FALSE(Storage().CanSubmitBannerEvents());
    DaysPass(0.02);
    EXPECT_TRUE(Storage().CanSubmitBannerEvents());
}

TEST_F(Banners, AreWhatTheirRecordSays)
{
    struct Case {
        const char *adsId, *screenName;
        int screenType;
        BannerKind kind;
        const char* screen;
    };
    // The kind comes from adsId, whose case matters: "Home-Banner" is no known kind. Home and
    // support banners have a fixed screen, whatever the record names, so "Event" becomes
    // "TwoJivler" for support. A local banner takes screenName, and the number as text if the name
    // is empty, so 42 gives "42".
    for (const Case& banner : std::initializer_list<Case>{{"home-banner", "", 1, BannerKind::Home, "FreePlay"},
                                                          {"Home-Banner", "", 1, BannerKind::None, ""},
                                                          {"support", "Event", 4, BannerKind::Support, "TwoJivler"},
                                                          {"local", "Event", 4, BannerKind::Local, "Event"},
                                                          {"local", "", 42, BannerKind::Local, "42"}}) {
        RawCloudAdsBanner raw = Raw("x", banner.adsId);
        raw.screenName = banner.screenName;
        raw.screenType = banner.screenType;
        EXPECT_EQ(ToBanner(raw).kind, banner.kind) << banner.adsId;
        EXPECT_EQ(ToBanner(raw).screenType, banner.screen) << banner.adsId;
    }
    // The package comes from the query parameter "id" of a full address. The parameter's case
    // matters, repeated values are joined with a comma, and an address without scheme and host
    // gives an empty text.
    for (auto [url, package] : {std::pair("https://shop/apps?id=com.a.b&hl=en", "com.a.b"),
                                {"https://shop/apps?ID=com.a.b", ""},
                                {"https://shop/?id=a&id=b", "a,b"},
                                {"apps?id=a", ""}})
        EXPECT_EQ(ToBanner(Raw("x", "support", url)).GamePackageId(), package) << url;

    // An update is asked for when the record lists this program's package and its version differs
    // from the running one. The version alone is changed in the last step, which turns the answer
    // to true.
    RawCloudAdsBanner update = Raw("u", "force-update");
    update.gameVersion = GameConfig::GAME_VERSION_STR;
    EXPECT_FALSE(ToBanner(update).NeedsUpdate());
    update.gamePackageIds = {Device::ApplicationId};
    EXPECT_FALSE(ToBanner(update).NeedsUpdate());
    update.gameVersion = "1.0";
    EXPECT_TRUE(ToBanner(update).NeedsUpdate());

    CloudAdsBannerCollection all;
    // S is of another kind and must not show up in the order of the home banners.
    all.banners = {Raw("A", "home-banner"), Raw("B", "home-banner"), Raw("S", "support"), Raw("C", "home-banner")};
    // Asks for the list anew at each call, so the order it reports must be kept outside the
    // returned banners.
    const auto order = [&] {
        std::string ids;
        for (const CloudAdsBanner& banner : GetBannersOfKind(all, BannerKind::Home))
            ids += banner.Id;
        return ids;
    };
    // A clicked banner goes behind the others. Index 1 of A, B, C is B, which gives A, C, B; index
    // 1 is then C, which gives A, B, C.
    GetBannersOfKind(all, BannerKind::Home)[1].OnClick();
    EXPECT_EQ(order(), "ACB");
    GetBannersOfKind(all, BannerKind::Home)[1].OnClick();
    EXPECT_EQ(order(), "ABC");

    // A new collection counts as fresh for less than one day. A date that can't be read counts as
    // expired, so a damaged cache leads to a new request instead of being used for good.
    EXPECT_FALSE(all.Expired());
    DaysPass(1);
    EXPECT_TRUE(all.Expired());
    all.savedDate = "soon";
    EXPECT_TRUE(all.Expired());
}

namespace {

/// Opens a screen with a place for each kind of banner.
class BannerScreen : public Banners {
protected:
    // The songs are made before a screen opens, because banners refer to weeks by id: "week2" here
    // is the week that the home banner leads to.
    BannerScreen()
    {
        World::Get().SetStepped(true);
        Make({"a:week0", "b:week2"});
        CreateObject("Configuration")->Add<RemoteConfig>();
        GameConfig::IS_CALL_API_REQUEST = 1;
        // This static flag lasts for the whole run of the program. Left true by an earlier test,
        // it would keep the greeting from being shown in this one.
        Set(CloudAdsBannerController::wasFullscreenShown, false);
        CreateObject("Service")->Add<AdsBannerApiService>();
    }
    // The lists and the fetch flag of BannerAds are static and would carry one test's banners into
    // the next. The stepped mode belongs to the shared World and is ended here too.
    ~BannerScreen() override
    {
        World::Get().SetStepped(false);
        BannerAds::listBanner.reset();
        BannerAds::listWeekBanner.clear();
        BannerAds::isFetchStarted = false;
    }
    // Replaces the old screen, as when the player comes back to it. No frame runs in here, so a
    // test can still add parts to the places before the controller uses them.
    void OpenScreen()
    {
        if (screen)
            DestroyNow(screen);
        screen = CreateObject("Screen");
        Ref<CloudAdsBannerController> controller = screen->Add<CloudAdsBannerController>();
        controller->fullScreenAdsBanner = greeting = AddPlace<FullscreenAdsBannerItemController>();
        controller->homeAdsBanner = home = AddPlace<HomeAdsBannerItemController>();
        controller->forceUpdateBanner = update = AddPlace<ForceUpdateCloudBannerItemController>();
    }
    // Makes a place that starts inactive. Whatever is active later was activated by the code under
    // test, which is what IsShown relies on.
    template<class T> Ref<T> AddPlace()
    {
        Ref<Object> object = CreateObject("Place", screen);
        object->SetActive(false);
        Ref<T> place = object->Add<T>();
        place->content = CreateObject("Text", object)->Add<Label>();
        place->btnNext = CreateObject("Next", object)->Add<Button>();
        return place;
    }
    bool IsShown() const { return home->GetObject().IsActive(); }

    // Being a member, the server is up before the constructor's body runs and stays until the
    // destructor's body is done.
    Online online;
    Ref<Object> screen;
    Ref<FullscreenAdsBannerItemController> greeting;
    Ref<HomeAdsBannerItemController> home;
    Ref<ForceUpdateCloudBannerItemController> update;
};

} // namespace

TEST_F(BannerScreen, ShowsWhatTheServerHasAndRemembersIt)
{
    OpenScreen();
    ASSERT_TRUE(Online::WaitUntil([&] { return IsShown(); }));
    EXPECT_EQ(home->content->Text(), "Lanterns on the water\nSongs from the harbour");
    EXPECT_TRUE(greeting->GetObject().IsActive());
    EXPECT_FALSE(update->GetObject().IsActive()) << "the update is for another program";
    // Three banners are counted as viewed although two places are open, so a home banner counts
    // before the player has paged to it with btnNext.
    EXPECT_EQ(Text(Storage().GetBannerCounters()), "long-night:1/0 harbour-songs:1/0 roof-songs:1/0 ");
    Frames(2);

    std::string opened;
    home->onMatchedGameClicked.Add([&](const MatchedGameEventModel& event) { opened = event.screenId; });
    home->OnClick();
    EXPECT_EQ(opened, "week2");
    home->btnNext->click.Raise();
    EXPECT_EQ(home->content->Text(), "Storm Kite\nThe wind sings back");

    // The number is read before the screen opens again, so that the requests of the second visit
    // can be counted alone.
    const int asked = online.server.Requests();
    OpenScreen();
    // No waiting for the server here: the banners must come from the cache within a few frames.
    Frames(5);
    EXPECT_TRUE(IsShown());
    EXPECT_FALSE(greeting->GetObject().IsActive()) << "the greeting must only be shown once in a run of the program";
    // The file appears once the server has received the counts, so it has to be awaited before the
    // requests are counted.
    EXPECT_TRUE(Online::WaitUntil([&] { return FileExists(online.folder / "banners.json"); }));
    EXPECT_EQ(online.server.Requests(), asked + 1) << "the second visit must only send the counted views and clicks";
    const auto told = *Json::Parse(*ReadTextFile(online.folder / "banners.json"));
    const Json& events = told[0]["events"];
    EXPECT_EQ(events.KeyAt(0), "deviceId");
    // Index 1 is "harbour-songs", the second entry of the counters above, and it was clicked once
    // through home->OnClick.
    EXPECT_EQ(events["bannerCounters"][1]["clicked"].AsInt(), 1);
}

// Uses a stored cache instead of the server's list. The cache is fresh, so OpenScreen takes all
// three kinds from it.
TEST_F(BannerScreen, GreetingAndUpdateWaitForAnOpenWindow)
{
    CloudAdsBannerCollection kept;
    kept.banners = {Raw("G", "home-fullscreen"), Raw("H", "home-banner"), Raw("U", "force-update")};
    // The last banner is the update. With this program's package and a version other than the
    // running one, NeedsUpdate is true, so nothing but the window can hold it back.
    kept.banners.back().gamePackageIds = {Device::ApplicationId};
    kept.banners.back().gameVersion = "later";
    Storage().SaveBannerCache(ToJson(kept));
    // The window is no child of the screen: a canvas with an image anywhere in the scene counts as
    // an open dialog.
    Ref<Object> window = CreateObject("Window");
    window->Add<Canvas>();
    window->Add<Image>();
    OpenScreen();
    ASSERT_TRUE(Online::WaitUntil([&] { return IsShown(); }));
    // The home banner doesn't wait for the window. Once it is shown the data has arrived, and the
    // extra frames give the other two a chance to open too early.
    Frames(5);
    EXPECT_FALSE(greeting->GetObject().IsActive())
        << "must wait while a dialog is open, where the player may be typing";
    EXPECT_FALSE(update->GetObject().IsActive())
        << "must wait while a dialog is open, or the Return key may press its button";
    DestroyNow(window);
    Frames(2);
    EXPECT_TRUE(greeting->GetObject().IsActive());
    EXPECT_TRUE(update->GetObject().IsActive());
}

TEST_F(BannerScreen, LeavesNoFrameWhenNothingComes)
{
    // The storage is not cleared between the rounds, so kept counts pile up: A has 1 view in the
    // first round, 2 in the second. Losing them in one round would show in the comparison.
    for (TestServer::Mode fault : Faults) {
        online.server.SetMode(fault, "/adsBanners");
        Storage().RecordBannerViews({"A"});
        const std::string counted = Text(Storage().GetBannerCounters());
        const int asked = online.server.Requests();
        OpenScreen();
        // A visit makes two requests, one for the list and one that sends the counts. Comparing
        // before both have arrived would prove nothing, as the counts would still be untouched.
        EXPECT_TRUE(Online::WaitUntil([&] { return online.server.Requests() == asked + 2; }));
        EXPECT_TRUE(Online::WaitUntil([&] { return Text(Storage().GetBannerCounters()) == counted; }))
            << "TestServer::Mode " << int(fault) << ": counts that the server didn't take must be kept";
        EXPECT_FALSE(IsShown()) << "TestServer::Mode " << int(fault);
        // Two days are more than the one-day limits on the cache and on submissions, so the next
        // round sends both requests again.
        DaysPass(2);
    }
}

TEST_F(BannerScreen, APlaceOpensWithItsPicture)
{
    // Slows down the pictures alone. The list still arrives at once, which leaves a time in which
    // the greeting has its data but not its picture.
    online.server.SetMode(TestServer::Mode::Slow, "/art");
    OpenScreen();
    greeting->backgroundLoader = CreateObject("Picture", &greeting->GetObject())->Add<ImageLoader>();
    ASSERT_TRUE(Online::WaitUntil([&] { return IsShown(); }));
    Frames(5);
    EXPECT_FALSE(greeting->GetObject().IsActive()) << "must not be shown before its picture is loaded";
    EXPECT_TRUE(Online::WaitUntil([&] { return greeting->GetObject().IsActive(); }));
}

/// The configuration value UNAB decides which of the two kinds is used.
TEST_F(BannerScreen, TheTwoKindsExcludeEachOther)
{
    Set(GameConfig::IS_GET_BANNER_FROM_OSTRA, 1);
    // With 0 the home banner of the cloud controller must open, with 1 the BannerAds place. Both
    // are on the screen in both rounds.
    for (int other : {0, 1}) {
        Set(GameConfig::USE_PELLAN_ADS_BANNER, other);
        OpenScreen();
        Ref<BannerAds> place = screen->Add<WeekBannerAds>();
        place->id = "result-JUNO & Pip";
        place->gShow = CreateObject("Shown", screen);
        place->gShow->SetActive(false);
        place->text = CreateObject("Text", screen)->Add<Label>();
        EXPECT_TRUE(Online::WaitUntil([&] { return other ? place->gShow->IsActive() : IsShown(); }));
        // The expected place is open by now; these frames give the other one time to appear by
        // mistake.
        Frames(10);
        EXPECT_EQ(IsShown(), !other);
        EXPECT_EQ(place->gShow->IsActive(), bool(other));
    }
    EXPECT_EQ(IWeekBanners::current->Count(), 2);
    EXPECT_EQ(IWeekBanners::current->Show(1), "Wick Wants an Encore");
    // Asking beyond the known banners gives an empty text instead of failing.
    EXPECT_EQ(IWeekBanners::current->Show(2), "");
}

TEST_F(BannerScreen, APictureThatIsMissingLeavesNoFrame)
{
    Ref<Object> place = CreateObject("Place");
    Ref<BannerAds> banner = place->Add<BannerAds>();
    // Goes over the addresses of the two fields, so that the assignment changes the banner itself
    // and not copies.
    for (Ref<ImageLoader>* picture : {&banner->image, &banner->imageBg})
        *picture = CreateObject("Picture", place)->Add<ImageLoader>();
    // There is an address for the picture but none for its background. No frame runs before the
    // checks, so SetData itself must decide what is visible, without waiting for a download.
    banner->SetData({.imageUrl = online.server.Address() + "/art/night.png"});
    EXPECT_TRUE(banner->image->GetObject().IsActive());
    EXPECT_FALSE(banner->imageBg->GetObject().IsActive());
}

TEST_F(BannerScreen, LocalOnesNeedNoServer)
{
    // The catalogue hands out its songs as const. The cast lets the test change the very object
    // that the controllers read.
    SongData& songs = *std::const_pointer_cast<SongData>(std::shared_ptr<const SongData>(SongCatalog::ins->songData));
    RawCloudAdsBanner week = Raw("w", "local");
    week.text = "The Harbour";
    week.screenId = "gone"; // there are no songs of this week
    // The list stores a copy, so changing week afterwards leaves the entry for "gone" as it is and
    // adds a second one for "week2".
    songs.localAdsBanners = {week};
    week.screenId = "week2";
    songs.localAdsBanners.push_back(week);
    // Sets the member screen first, because AddPlace puts its object below it. The controller is
    // given its place before any frame runs.
    const auto open = [&] {
        screen = CreateObject("Screen");
        Ref<LocalAdsBannerController> controller = screen->Add<LocalAdsBannerController>();
        Ref<LocalAdsBannerItemController> place = AddPlace<LocalAdsBannerItemController>();
        controller->adsBanner = place;
        Frames(2);
        return place;
    };
    EXPECT_EQ(open()->content->Text(), "The Harbour");

    GameConfig::LOCAL_ADS_BANNER_ENABLE = 0;
    // With local banners switched off and no event there is nothing to offer, and the controller
    // hides its whole screen. The event added next shows up although the switch is still 0.
    open();
    EXPECT_FALSE(screen->IsActive());
    auto event = std::make_shared<EventDataMaster>();
    event->eventName = "Fair";
    event->eventWeeksData = {{"week2", "", Difficulty::easy, {}}};
    songs.eventDataMasters = {event};
    EXPECT_EQ(open()->content->Text(), "Fair");

    // A week that is still to be finished goes before the event. Once it is complete, the event
    // takes its place.
    GameConfig::LOCAL_ADS_BANNER_ENABLE = 1;
    EXPECT_EQ(open()->content->Text(), "The Harbour");
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "week2", 1);
    EXPECT_EQ(open()->content->Text(), "Fair") << "the event must be offered when the week is finished";
    // The catalogue shares this event, so the change reaches it at once. The finished week is then
    // the best that is left.
    event->eventWeeksData.front().weekId = "gone";
    EXPECT_EQ(open()->content->Text(), "The Harbour") << "an event without songs to play must not be offered";
}

TEST_F(BannerScreen, OnlyAWeekThatCanBeSungNextStandsOut)
{
    SongData& songs = *std::const_pointer_cast<SongData>(std::shared_ptr<const SongData>(SongCatalog::ins->songData));
    RawCloudAdsBanner week = Raw("w", "local");
    week.screenId = "week2";
    week.description = "One dance";
    songs.localAdsBanners = {week};
    const SpriteRef plain = std::make_shared<Sprite>(), golden = std::make_shared<Sprite>();
    // Builds a fresh screen for each state of the week, with the controller added last, when the
    // place has its looks, lock and texts.
    const auto expect = [&](bool isLocked, bool standsOut) {
        screen = CreateObject("Screen");
        Ref<LocalAdsBannerItemController> place = AddPlace<LocalAdsBannerItemController>();
        place->look = plain;
        place->lookOfNext = golden;
        place->lockIcon = CreateObject("Lock", screen);
        place->descriptionTxt = CreateObject("About", screen)->Add<Label>();
        const Ref<Image> back = place->GetObject().Add<Image>();
        screen->Add<LocalAdsBannerController>()->adsBanner = place;
        Frames(2);
        EXPECT_EQ(place->lockIcon->IsActive(), isLocked);
        // Compares two truths: the banner's own description must be there if the week is unlocked,
        // and some other text if it is locked.
        EXPECT_EQ(place->descriptionTxt->Text() == "One dance", !isLocked) << place->descriptionTxt->Text();
        EXPECT_EQ(back->sprite, standsOut ? golden : plain);
    };
    // The three states in order: locked is plain with a lock, unlocked but not finished is golden,
    // finished is plain again.
    expect(true, false);
    PlayerDataPrefs::SetWeekUnlocked(GameMode::StoryMode, "week2", 1);
    expect(false, true);
    PlayerDataPrefs::SetWeekComplete(GameMode::StoryMode, "week2", 1);
    expect(false, false);
}

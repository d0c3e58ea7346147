/*
 * Goes through the first menus as a player would, from the home screen to the modes, a song, a web
 * game or back, and checks where each step ends. A test puts its settings, progress or pending
 * link in place first, then opens a scene by name, calls the controllers' click handlers and lets
 * time pass, because scene changes and advertisements take effect only after some frames. Results
 * are read from the current scene, the loading cover and the shared ins pointers. Order matters:
 * what a screen reads while it opens has to be set before that.
 */
#include "engine/input/Links.h"
#include "game/content/Html5GameData.h"
#include "game/core/AppLinkService.h"
#include "game/core/GameClock.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/AppLinkFollower.h"
#include "game/menus/home/HomeController.h"
#include "game/menus/home/ModeLocker.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/home/PlayerInfo.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/dialogs/Toast.h"
#include "game/ui/loading/SceneLoading.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Gives the tests a small catalog and short questions about the screens. The helpers look their
// objects up on each call, so they stay right after a scene change.
class FirstScreensTest : public MenuTest {
protected:
    // Each entry is a song and its week: a, b and c lie in weeks 0, 1 and 2, so a week number
    // stands for exactly one song.
    FirstScreensTest() { Make({"a:week0", "b:week1", "c:week2"}); }

    // The lookup is dereferenced unchecked, so the home scene must be loaded before this is
    // called.
    static HomeController& Home() { return *FindFirst<HomeController>(); }
    static bool IsCovered() { return SceneLoading::Instance()->content->IsActive(); }
    static bool AreSongsOpen() { return ModeSelectController::ins->freePlayController->IsRunning(); }
};

} // namespace

TEST_F(FirstScreensTest, ATapLetsTheNextSceneIn)
{
    Open("Home");
    EXPECT_EQ(PlayerDataPrefs::GetNumberTimePlayGame(), 1);
    EXPECT_TRUE(Home().startupFinished);
    Seconds(1);
    EXPECT_EQ(Scene(), "Home");
    // Two taps in a row must cause one scene change. The cover has to be up at once and gone 0.6
    // seconds later, when the next scene is there.
    Home().EnterGame();
    Home().EnterGame();
    EXPECT_TRUE(IsCovered());
    Seconds(0.6);
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_FALSE(IsCovered());
    EXPECT_FALSE(AreSongsOpen());
    EXPECT_EQ(ModeChoice::ins->gameMode, GameMode::StoryMode);

    // Into a panel, and back
    ModeSelectController::ins->OnClickFreePlay();
    EXPECT_TRUE(AreSongsOpen());
    FreePlayController& songs = *ModeSelectController::ins->freePlayController;
    songs.OnCloseSubScreen();
    songs.OnBackButtonClick();
    Seconds(1);
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_FALSE(AreSongsOpen());
    ModeSelectController::ins->OnClickHome();
    Seconds(1);
    EXPECT_EQ(Scene(), "Home");
    EXPECT_FALSE(IsCovered());
    // Home was opened twice by now, but coming back from the modes must not raise the count.
    EXPECT_EQ(PlayerDataPrefs::GetNumberTimePlayGame(), 1);
}

TEST_F(FirstScreensTest, WhoDoesNotWaitGetsOneSceneToo)
{
    engine::LoadScene("Home");
    // Frames pass only until the controller exists, so the tap below comes at the earliest
    // possible moment.
    while (Scene() != "Home" || !FindFirst<HomeController>())
        Frames();
    Home().EnterGame();
    Seconds(1);
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_FALSE(IsCovered());
}

// With the setting on and the tutorial flag still false, entering the game skips the mode screen.
// Song b is chosen because it isn't the first of the catalog, so starting just any song would be
// noticed. The flag must be true afterwards.
TEST_F(FirstScreensTest, NewcomersMayBeginWithASong)
{
    Set(GameConfig::IS_GO_TO_SCENE_GAME_IN_FIRST_TIME, 1);
    Set(GameConfig::TUTORIAL_SONG_ID, "b");
    Set(PlayerDataPrefs::isFirstRunTutorial, false);
    Open("Home");
    Home().EnterGame();
    Seconds(0.5);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
    EXPECT_TRUE(PlayerDataPrefs::isFirstRunTutorial);
}

TEST_F(FirstScreensTest, WhatCantBeOpenedLeadsToTheMenus)
{
    // The result is dropped: the call is there so that the service exists before the link is
    // raised.
    AppLinkService::Instance();
    LinksToUs::activated.Raise("rvx://play?d=1&g=spark-catcher");
    Open("Home"); // this test has no scene for web games
    Seconds(1.5);
    // The g part of the link has become the game's id. The link counts as used even though its
    // scene couldn't be opened, so the player lands in the modes and isn't sent after it again.
    EXPECT_EQ(ComingPlay::ins->html5GameData->gameId, "spark-catcher");
    EXPECT_FALSE(AppLinkService::HasPendingPayload());
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_FALSE(IsCovered());
}

TEST_F(FirstScreensTest, ALinkWaitsForWhoeverDoesntWaitForIt)
{
    AppLinkService::Instance();
    LinksToUs::activated.Raise("rvx://play?d=1&g=spark-catcher");
    LoadScene("Home");
    Frames(2);
    FindFirst<HomeController>()->EnterGame(); // before the list of games is loaded
    Seconds(1);
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_TRUE(AppLinkService::HasPendingPayload()) << "the link must wait for the next screen";
    // Takes the link that is still pending, so that it isn't left behind for the next test.
    AppLinkService::TryConsumePendingPayload();
}

TEST_F(FirstScreensTest, LinksActInMenusAndAfterAPlay)
{
    // Makes the scene for web games available, so that here, unlike in the tests above, a link can
    // really be followed.
    ASSERT_TRUE(WriteFile(folder / "content/scenes/GameWebShell.scene", "Shell\n"));
    AppLinkService::Instance();
    const Ref<AppLinkFollower> follower = CreateObject("Links")->Add<AppLinkFollower>();
    follower->webGameCatalog = Resources::Load<WebGameCatalog>("WebGameCatalog");
    // The follower has to outlive the scene changes below. For the same reason no scene change
    // removes it, and the test destroys it at its end.
    KeepAcrossScenes(&follower->GetObject());
    for (const char* scene : {"Home", "ModeSelect5", "Game"}) {
        Open(scene);
        Seconds(1);
        LinksToUs::activated.Raise("rvx://play?d=1&g=no-such-game");
        Seconds(0.2);
        // A link to an unknown game must leave the player where he is.
        EXPECT_EQ(Scene(), scene);
        LinksToUs::activated.Raise("rvx://play?d=1&g=spark-catcher");
        Seconds(0.2);
        // Both menus give way to the web game at once, but a running play isn't interrupted: there
        // the link stays pending.
        EXPECT_EQ(Scene(), std::string_view(scene) == "Game" ? "Game" : "GameWebShell");
    }
    // The link from the play is still waiting and is followed as soon as a menu opens, so this
    // ends in the web game. The second opening finds nothing pending and stays.
    Open("ModeSelect5");
    EXPECT_EQ(Scene(), "GameWebShell");
    Open("ModeSelect5");
    EXPECT_EQ(Scene(), "ModeSelect5") << "a link must be followed only once";

    ProvideAds(true);
    Weeks::ins->currentWeek = 2;
    ModeSelectController::ins->OnClickTryWeekWithAds();
    Seconds(1);
    // As if the player follows a link in the advertisement.
    LinksToUs::activated.Raise("rvx://play?d=1&g=spark-catcher");
    // The link arrives while the advertisement is running. Both must have their effect: first the
    // reward for watching to the end, then the web game instead of the week's song.
    WatchAd(7);
    Seconds(1);
    EXPECT_TRUE(Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, 2))
        << "the watched advertisement must unlock the week, although a link was followed";
    EXPECT_EQ(Scene(), "GameWebShell");
    DestroyNow(&follower->GetObject());
}

// A banner's request must win over everything remembered from before: the last panel, the current
// week and the kind of songs listed. Week 1 is remembered while the banner asks for week2, so a
// list showing b instead of c would betray the old week.
TEST_F(FirstScreensTest, ABannerOpensItsWeek)
{
    StoredSettings().SetText("ModeSelect5subScene", "StoryMode"); // the panel that was open last
    Weeks::ins->currentWeek = 1;
    SongCatalog::ins->SetGameMode(GameMode::FreePlayHtml5); // which lists other songs
    Open("Home");
    Home().OnLoadFreePlayScene({"FreePlay", "week2"});
    Seconds(1);
    EXPECT_TRUE(AreSongsOpen());
    EXPECT_FALSE(ModeSelectController::ins->weekSelect->IsActive()) << "the week screen must not cover the songs";
    EXPECT_EQ(Ids(FindFirst<ListSongController>()->listSongs), "c");
    // The request is cleared once it was carried out; otherwise the next visit would open the same
    // panel again.
    EXPECT_EQ(ComingPlay::ins->screenName, "");
}

// Each song has a modId and a week is remembered, yet a banner with an empty week must lead to the
// tab with all songs.
TEST_F(FirstScreensTest, ABannerWithoutAWeekOpensAllSongs)
{
    for (const SongRef& song : SongCatalog::ins->listAllSongs)
        song->modId = "mod";
    Weeks::ins->currentWeek = 1; // the week that was played last
    Open("Home");
    Home().OnLoadFreePlayScene({"FreePlay", ""});
    Seconds(1);
    EXPECT_EQ(FindFirst<ListSongController>()->currentTab, ListSongController::ALL_SONGS);
}

TEST_F(FirstScreensTest, ModesOpenTheirPanels)
{
    Open("ModeSelect5");
    ModeSelectController& modes = *ModeSelectController::ins;
    ModeChoice& modeChoice = *ModeChoice::ins;
    EXPECT_EQ(modeChoice.gameMode, GameMode::StoryMode); // nothing was chosen yet
    EXPECT_FALSE(AreSongsOpen());
    // The text after the underscore is what is searched for, so only b is left in the list.
    modes.OpenSubScreen("search_b");
    Seconds(0.2);
    EXPECT_EQ(Ids(FindFirst<ListSongController>()->listSongs), "b");
    modes.freePlayController->SelectListSong(ListSongController::ALL_SONGS, false, "", 0);
    EXPECT_EQ(Ids(FindFirst<ListSongController>()->listSongs), "a b c");
    Open("ModeSelect5");
    EXPECT_FALSE(AreSongsOpen()); // a search is not remembered
    ModeSelectController::ins->OnClickCharacterTestMode();
    EXPECT_EQ(modeChoice.gameMode, GameMode::CharacterTestV2);
    EXPECT_TRUE(AreSongsOpen());
    // Unlike the search, a chosen mode is remembered: its panel opens again with the scene,
    // without a click.
    Open("ModeSelect5");
    EXPECT_TRUE(AreSongsOpen());
    EXPECT_EQ(modeChoice.gameMode, GameMode::CharacterTestV2);
}

TEST_F(FirstScreensTest, WebSongsComeBackAfterTheStory)
{
    Open("ModeSelect5");
    // The bannerId serves as the song's id, which is why the list is expected to show "web".
    ASSERT_TRUE(SongCatalog::ins->MakeListSongHtml5FromText(R"([{"bannerId": "web"}])"));
    // The story puts its own songs in the list. The second round shows that the web songs can be
    // brought back repeatedly, not just once after loading.
    for (int visit = 0; visit < 2; ++visit) {
        ModeSelectController::ins->OpenSubScreen("StoryMode");
        Seconds(0.5);
        ModeSelectController::ins->OnCloseSubScreen();
        ModeSelectController::ins->freePlayController->GetObject().SetActive(false);
        ModeSelectController::ins->OpenSubScreen("FreePlayHtml5");
        Seconds(0.5);
        EXPECT_EQ(Ids(FindFirst<ListSongController>()->listSongs), "web") << "visit " << visit;
    }
}

TEST_F(FirstScreensTest, AModeWithoutASceneDoesNotLockTheButtons)
{
    Open("ModeSelect5");
    // This mode has no scene to go to here, so the cover must go away again and the next buttons
    // must still work.
    ModeSelectController::ins->OnClickRegularEvent();
    Seconds(0.5);
    EXPECT_FALSE(IsCovered());
    PlayerDataPrefs::SetLastLevel(GameMode::FreePlay, "c");
    ModeSelectController::ins->OnClickStart();
    // This click comes while the start is already under way and must not replace it: the play of c
    // has to open, not Home.
    ModeSelectController::ins->OnClickHome();
    Seconds(0.8);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "c");
}

// Tries a locked week in each way it can fail and then once with success. After each failure the
// same must hold: no play is being entered, the cover is gone and the week is still locked.
TEST_F(FirstScreensTest, AWeekIsTriedForAnAdvertisement)
{
    Open("ModeSelect5");
    ModeChoice::ins->gameDifficultMode = Difficulty::hard;
    Weeks& weeks = *Weeks::ins;
    SongCatalog& songCatalog = *SongCatalog::ins;
    weeks.currentWeek = songCatalog.GetSong("c")->week;
    // Reads the current week at each call, so it follows changes to it.
    auto isOpen = [&] { return weeks.IsWeekUnlocked(GameMode::StoryMode, weeks.currentWeek); };
    ModeSelectController& modes = *ModeSelectController::ins;
    modes.OnClickStartStoryMode(); // it is locked
    EXPECT_FALSE(modes.isEnteringGame);
    modes.OnClickTryWeekWithAds(); // there are no advertisements
    Seconds(0.6);
    EXPECT_FALSE(modes.isEnteringGame || IsCovered() || isOpen());

    weeks.UnlockWeek(1, GameMode::StoryMode);
    // Week 0 differs from the week being tried, so an attempt that wrongly stores its own week is
    // noticed below.
    RememberWeekToGoOn(0);
    ProvideAds(true);
    AudioManager2& audio = AudioManager2::Instance();
    // One second of silence, 48000 samples at 48000 Hz. It only has to be there, so that the menu
    // has music to return to after the advertisement.
    audio.PlayBGMusic(AudioClip::FromSamples("menu", 48000, 1, std::vector<float>(48000)), false);
    modes.OnClickTryWeekWithAds();
    WatchAd(1.5); // closed too early for the reward
    Seconds(0.3);
    EXPECT_FALSE(modes.isEnteringGame || IsCovered() || isOpen());
    EXPECT_TRUE(audio.GetBgmClip()) << "the menu must play its music again";
    EXPECT_EQ(WeekToGoOn(), 0) << "the story must continue with the week that was played last";

    Seconds(2);
    // Without the song in the build it would have to be downloaded. The flag is set back below,
    // before the attempt that must succeed.
    songCatalog.GetSong("c")->isIncludeInBuild = false;
    modes.OnClickTryWeekWithAds(); // the song can't be downloaded
    Seconds(0.6);
    EXPECT_FALSE(modes.isEnteringGame || IsCovered() || isOpen());
    CommonPopup::ins()->Hide();
    songCatalog.GetSong("c")->isIncludeInBuild = true;

    modes.OnClickTryWeekWithAds();
    WatchAd(7);
    Seconds(0.6);
    EXPECT_TRUE(isOpen());
    // Only now, after the full advertisement, may the tried week become the one the story
    // continues with.
    EXPECT_EQ(WeekToGoOn(), weeks.currentWeek);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "c");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hard)
        << "the chosen difficulty must be kept, although this screen never showed it";
}

TEST_F(FirstScreensTest, ALockedModeTellsWhatToClear)
{
    Set(GameConfig::CHALLENGE_UNLOCK_WEEK, 2);
    Ref<Object> notice = Instantiate(Resources::Template("ui/Notice"));
    // Builds a new button each time, so that its locker starts with the settings made just before.
    // The locker's fields are filled in before frames run, and the listener notes a click only if
    // the locker lets it through.
    auto makeButton = [&] {
        Ref<Object> button = Instantiate(Resources::Template("menu/ModeCard"));
        Ref<ChallengeModeLocker> locker = button->Add<ChallengeModeLocker>();
        locker->lockIcon = button->Find("Lock");
        locker->modeWarning = notice->Get<SomethingWentWrong>();
        button->Get<Button>()->click.Add([] { Notes().push_back("opened"); });
        Frames(2);
        return button;
    };
    makeButton()->Get<Button>()->Click();
    // TakeNotes also empties the notes, so each check sees only the last click.
    EXPECT_EQ(TakeNotes(), "");
    const std::string& message = notice->Get<SomethingWentWrong>()->txtContent->Text();
    EXPECT_TRUE(message.starts_with("Clear Singers of week2 in STORY MODE")) << message;
    // Setting 1 asks for week 1 to be cleared, which shows in week 2 being open.
    Weeks::ins->UnlockToWeek(Weeks::ins->GetMaxWeek());
    Set(GameConfig::CHALLENGE_UNLOCK_WEEK, 1);
    makeButton()->Get<Button>()->Click();
    EXPECT_EQ(TakeNotes(), "opened");

    // After the last week there is none that it could unlock. The mode opens when the last week is finished.
    Set(GameConfig::CHALLENGE_UNLOCK_WEEK, 9);
    // All weeks are unlocked, but 9 is beyond the last one, so that last week counts. Being open
    // isn't enough for it: it must be complete.
    makeButton()->Get<Button>()->Click();
    EXPECT_EQ(TakeNotes(), "");
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, Weeks::ins->GetMaxWeek(), 1);
    makeButton()->Get<Button>()->Click();
    EXPECT_EQ(TakeNotes(), "opened");
}

// The added songs make weeks 3 to 5, and week 3 is open from the start. The lock must look at week
// 2, the one after the required week 1, and not at the highest open week.
TEST_F(FirstScreensTest, WeeksThatAreOpenToEverybodyOpenNoModes)
{
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const char* id : {"m_1", "m_2", "m_3"}) {
        auto song = std::make_shared<Song>();
        song->id = song->weekId = id;
        songCatalog.songData->listSong.push_back(song);
    }
    songCatalog.PrepareListSong(songCatalog.songData);
    ASSERT_TRUE(Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, 3)) << "the first week of a large mod must be open";
    Set(GameConfig::CHALLENGE_UNLOCK_WEEK, 1);
    EXPECT_TRUE(ChallengeModeLocker().IsLocked());
    Weeks::ins->UnlockWeek(2, GameMode::StoryMode);
    EXPECT_FALSE(ChallengeModeLocker().IsLocked());
}

// The lesson is a copy of a, so it shares week0, and it stands first in the list. The week must
// still be named after the singer of its real song, not after the "Teachers".
TEST_F(FirstScreensTest, TheWeekToClearIsCalledAsInTheStory)
{
    SongCatalog& songCatalog = *SongCatalog::ins;
    auto lesson = std::make_shared<Song>(*songCatalog.GetSong("a"));
    lesson->id = Song::TutorialId;
    lesson->singer = "Teachers";
    songCatalog.songData->listSong.insert(songCatalog.songData->listSong.begin(), lesson);
    songCatalog.PrepareListSong(songCatalog.songData);
    EXPECT_EQ(ChallengeModeLocker().GetUnlockWeekName(), "Singers of week0");
}

// Gives the first 12 characters that follow the marker "A200>" in the notice, or an empty string
// if the mode is open. The marker is 5 long, hence the + 5. The notice is shared between calls, so
// its text is read right after the click.
template<class Locker> static std::string WhatWaits(Ref<SomethingWentWrong> notice)
{
    Ref<Object> button = Instantiate(Resources::Template("menu/ModeCard"));
    Ref<Locker> locker = button->Add<Locker>();
    locker->lockIcon = button->Find("Lock");
    locker->modeWarning = notice;
    Frames(2);
    if (!locker->IsLocked())
        return "";
    button->Get<Button>()->Click();
    const std::string& text = notice->txtContent->Text();
    return text.substr(text.find("A200>") + 5, 12);
}

TEST_F(FirstScreensTest, EachModeWaitsForAWeekOfItsOwn)
{
    const Ref<SomethingWentWrong> notice = Instantiate(Resources::Template("ui/Notice"))->Get<SomethingWentWrong>();
    for (int* week : {&GameConfig::SHOTTING_GAME_MODE_UNLOCK_WEEK, &GameConfig::NODE_UP_MODE_UNLOCK_WEEk,
                      &GameConfig::TWO_JIVLER_MODE_UNLOCK_WEEK, &GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK})
        Set(*week, 99); // more than there are, so the last week counts
    EXPECT_EQ(WhatWaits<ShottingGameModeLocker>(notice), "Aim at the n");
    EXPECT_EQ(WhatWaits<NodeUpModeLocker>(notice), "The notes ri");
    EXPECT_EQ(WhatWaits<TwoJivlerModeLocker>(notice), "Two players ");
    EXPECT_EQ(WhatWaits<CharacterTestModeLocker>(notice), "Try out your");
    // With -1 no week is asked for, so the mode is open.
    Set(GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK, -1);
    EXPECT_EQ(WhatWaits<CharacterTestModeLocker>(notice), "");
}

TEST_F(FirstScreensTest, DifficultiesGoRound)
{
    Ref<SelectMode> selector = Instantiate(Resources::Template("menu/Difficulty"))->Get<SelectMode>();
    // Joins the names of all active faces, so two faces shown at once would give a text like
    // "EasyHell" and fail.
    auto shown = [&] {
        std::string name;
        for (const Ref<Object>& face : selector->listDifficultMode)
            if (face->IsActive())
                name += face->name;
        return name;
    };
    EXPECT_EQ(shown(), "Normal");
    // Two steps back from Normal go to Easy and then round to Hell, the last one. The click below
    // goes forward and round again to Easy.
    selector->PreviousMode();
    selector->PreviousMode();
    EXPECT_EQ(shown(), "Hell");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hell);
    Frames(2);
    EXPECT_EQ(FindAll<Toast>().size(), 1u) << "a message must explain what is special about this difficulty";
    selector->OnClickCurrentMode();
    EXPECT_EQ(shown(), "Easy");
    selector->PreviousMode();
    Frames(2);
    EXPECT_EQ(FindAll<Toast>().size(), 1u) << "the message must not be repeated";
}

TEST_F(FirstScreensTest, CoinsForAdvertisementsSomeTimesADay)
{
    Set(GameConfig::NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY, 1);
    // This needn't be a real date. It only has to differ from today's, so that the used-up count
    // of 1 no longer holds.
    PlayerDataPrefs::SetLastGetMoreCoinDate("the day before");
    PlayerDataPrefs::SetNumTimeGetMoreCoinByAdsInDay(1);
    auto makeBar = [] {
        Ref<PlayerInfo> bar = Instantiate(Resources::Template("menu/CoinBar"))->Get<PlayerInfo>();
        Frames(2);
        return bar;
    };
    // Two bars, because the coins earned through one must show up in the other too.
    Ref<PlayerInfo> bar = makeBar(), other = makeBar();
    EXPECT_EQ(bar->coinText->Text(), "100");
    EXPECT_TRUE(bar->getMoreCoinButton->IsActive());

    auto accept = [&] {
        bar->OnAddMoreCoin();
        CommonPopup::ins()->OnClickButton1();
    };
    accept(); // there are no advertisements
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 100);
    ProvideAds(true);
    accept();
    // A second tap on the same button. One advertisement may pay only once, so 100 coins become
    // 110.
    CommonPopup::ins()->OnClickButton1();
    WatchAd(6);
    EXPECT_EQ(other->coinText->Text(), "110");
    EXPECT_FALSE(other->getMoreCoinButton->IsActive());
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    EXPECT_FALSE(makeBar()->getMoreCoinButton->IsActive()); // still the same day

    for (int days : {-1, 3000}) { // the clock was wrong at the last visit
        // Uses up the limit again in each round, so that only the stored date, one day back or
        // 3000 days ahead, can bring the button back.
        PlayerDataPrefs::SetNumTimeGetMoreCoinByAdsInDay(1);
        PlayerDataPrefs::SetLastGetMoreCoinDate((GameClock::Now() + TimeSpan::FromDays(days)).Write(DateForm::Short));
        EXPECT_TRUE(makeBar()->getMoreCoinButton->IsActive()) << days;
    }
    Set(GameConfig::IS_COIN_SYSTEM_ENABLED, 0);
    EXPECT_FALSE(makeBar()->GetObject().IsActive());
}

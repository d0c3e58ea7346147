/*
 * Plays through the result screen and what follows it: the buttons, the panel of a cleared week
 * and the end of the story. A test makes its songs with Make(), may choose mode and song with
 * StartGame(), sets the outcome with Finish() and loads the screen with Open(). Then it lets time
 * pass and checks the screen, the stored player data and the scene that is active. Mode, song,
 * week and scores live in shared objects such as ModeChoice::ins and Weeks::ins, so tests that
 * loop over cases set them anew each time. The WeekClear tests start from a won story week and
 * also throw away the level controller and the stored settings between cases.
 */
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/Scores.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"
#include "game/menus/home/HomeController.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/home/PlayerInfo.h"
#include "game/menus/results/BoostOffer.h"
#include "game/menus/results/LineTable.h"
#include "game/menus/results/RVXWeekClear.h"
#include "game/menus/results/SingerPortrait.h"
#include "game/menus/results/StoryEndController.h"
#include "game/progress/BoostEffectState.h"
#include "game/progress/GameActivityCenter.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "tests/game/menus/results/ResultTest.h"

#include <map>

using namespace engine;
using namespace rvx;
using namespace test;

using ResultScene = ResultTest;
using ResultButtons = ResultTest;

namespace {

/// Records the activities of plays that it handles.
class Listener : public Component, public IGameActivityHandler {
public:
    void Describe(Describer&);
    void Handle(IGameActivity& activity) override
    {
        // Whatever isn't a finished song counts as lost. That is enough, because the listener is
        // registered for these two activities only.
        Notes().push_back(dynamic_cast<FinishedSongActivity*>(&activity) ? "won" : "lost");
    }
};
DESCRIBE(Listener) {}
// The variable is there so that the registration runs before the tests start.
const bool handles = HandledActivities::Set<Listener, FinishedSongActivity, LostGameActivity>();

// There are two covers for loading, and either of them hides the screen from the player.
bool IsCovered()
{
    return SceneLoading::Instance()->content->IsActive() || SceneLoadingIcon::Instance()->content->IsActive();
}

// Puts the text on one line with "|" for each line break, which keeps expectations and failure
// messages readable.
std::string Lines(const Ref<Label>& label)
{
    std::string text = label->Text();
    std::ranges::replace(text, '\n', '|');
    return text;
}

} // namespace

TEST_F(ResultScene, ShowsWhatThePlayItselfHasCounted)
{
    Make({"a:w0", "b:w0"});
    Ref<Listener> listener = CreateObject("listener")->Add<Listener>();
    // Open() loads a scene, and the listener has to survive that to hear whether the play is
    // reported again.
    KeepAcrossScenes(&listener->GetObject());
    GameActivityCenter::Instance().Register(listener);
    for (bool isWin : {true, false}) {
        Finish(isWin);
        Open();
        Seconds(1);
        EXPECT_EQ(TakeNotes(), "") << "the result screen must not report the play again";
        EXPECT_TRUE(Screen().GetObject().IsActiveInTree()) << "must be shown after a lost play too";
    }
    // Nothing else removes an object that is kept across scenes, so it would go on listening in
    // later tests.
    DestroyNow(&listener->GetObject());
}

TEST_F(ResultScene, OpenedWithoutAPlayItShowsAnExampleAndChangesNothing)
{
    Make({"a:w0", "b:w0"});
    Open();
    // The whole settings are compared as text, so a change to any stored value is noticed.
    const std::string before = StoredSettings().Write();
    for (int i = 0; i < 2; ++i) {
        Seconds(9);
        // The score is filled up to ten digits, here seven coloured zeros before 123.
        EXPECT_EQ(Screen().txtScore->Text(), "<color=#0A09AB>0000000</color>123");
        EXPECT_TRUE(Screen().coinRewardInfo->GetObject().IsActiveInTree());
        EXPECT_TRUE(Play().IsTestCase());
        // Opening it a second time must show the example again and not take the first one for a
        // real play.
        Open();
    }
    EXPECT_EQ(StoredSettings().Write(), before);
}

TEST_F(ResultScene, RevealsLineByLineThenTheRating)
{
    Make({"a:w0", "b:w0"});
    // One point above the 1234 of the play, so that no new high score is announced.
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "a", 1235);
    Finish(true);
    Open();
    EXPECT_EQ(Lines(Screen().txtResult), "");
    EXPECT_FALSE(Screen().groupWin->IsActive());
    EXPECT_FALSE(Screen().gNewHighScore->IsActive());
    // Late enough for the first two lines, too early for the groups of the rating, which are
    // checked a second later.
    Seconds(1.2);
    EXPECT_EQ(Lines(Screen().txtResult), "TOTAL NOTES  207|<color=#53A562>PERFECT            180</color> |");
    Seconds(1);
    EXPECT_TRUE(Screen().groupWin->IsActive() && Screen().groupExcellent->IsActive());
    EXPECT_EQ(Screen().accuracyNumberRunning->text->Text(), "HIT WELL\n96%");
    Seconds(4);
    EXPECT_TRUE(Screen().txtResult->Text().ends_with("\nACCURACY:    94.25% \nFew misses"))
        << "must not compare players without a ranking";
    // The table has two columns, and its last line is a sentence.
    const Ref<Object> table = &FindFirst<LineTable>()->GetObject();
    ASSERT_EQ(table->ChildCount(), 8);
    // The left column ends with child 4. Child 5 begins the right one, at the height of child 0.
    EXPECT_EQ(table->Child(4)->transform.Shape()->anchorMin.x, 0);
    EXPECT_EQ(table->Child(5)->transform.Shape()->anchorMin.x, 0.5f);
    EXPECT_EQ(table->Child(5)->transform.LocalPosition().y, table->Child(0)->transform.LocalPosition().y);
    EXPECT_TRUE(table->Child(6)->FindDeep("Value")->IsActive());
    // The sentence has no number to show, so the field for the value is off in the last line.
    EXPECT_FALSE(table->Child(7)->FindDeep("Value")->IsActive());

    const std::string text = Screen().txtResult->Text();
    // Switching the object off and on enables its components again, which must not start the
    // reveal from the beginning.
    Screen().GetObject().SetActive(false);
    Screen().GetObject().SetActive(true);
    Seconds(1);
    EXPECT_EQ(Screen().txtResult->Text(), text) << "the text must not be revealed again";
}

TEST_F(ResultScene, ComparesPlayersWhereThereIsARanking)
{
    // Both settings are needed by this test: it expects the comparison with other players that the
    // test before it, which sets neither, must not show.
    Set(GameConfig::PP_RANKING_ENABLE, 1);
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    Make({"a:w0", "b:w0"});
    Finish(true);
    Open();
    const std::string top = "\n<color=#4BCEFF>Top 12% player</color>";
    Seconds(7);
    EXPECT_TRUE(Screen().txtResult->Text().ends_with("Few misses" + top))
        << "must not mention points for a play that isn't ranked";
    // The play is kept when the screen opens again, so the three steps build on each other: no
    // points, points without a name, points with a name.
    Play().playerPP = 42;
    Open();
    Seconds(7);
    EXPECT_TRUE(Screen().txtResult->Text().ends_with("Add your name to be ranked</color>" + top));
    ApplicationStorageFactory::Instance().PlayerSettingStorage.SetPlayerName("Wick");
    Open();
    Seconds(7);
    EXPECT_TRUE(Screen().txtResult->Text().ends_with("PP: 42</color>" + top));
}

TEST_F(ResultScene, ALostSongIsNeitherClearNorAmongTheBest)
{
    Set(GameConfig::PP_RANKING_ENABLE, 1);
    Set(GameConfig::IS_CALL_API_REQUEST, 1);
    Make({"a:w0", "b:w0"});
    Finish(false);
    // A rank as good as this would be worth showing after a won song, so its absence below is due
    // to the loss.
    Play().topPercent = 1; // a few good notes, then none
    Play().reachedPercent = 34;
    Open();
    Seconds(6);
    EXPECT_EQ(Lines(Screen().accuracyNumberRunning->text), "COMPLETE|34%")
        << "must show how much of the song was played";
    EXPECT_EQ(Screen().txtResult->Text().find("Top 1%"), std::string::npos) << Screen().txtResult->Text();
}

TEST_F(ResultScene, SaysWhenThePointsAreThoseOfTheWholeRun)
{
    Make({"a:w0", "b:w0"});
    // The run has 1234 points. With 1234 from this song there is nothing to explain, with 34 the
    // sum needs a note, and with 0 there is no new best either.
    for (const int ofSong : {1234, 34, 0}) {
        Finish(false);
        Play().songScore = ofSong;
        Play().hasNewBest = ofSong > 0;
        Open();
        // The note appears as soon as the song has fewer points than the whole run.
        EXPECT_EQ(Screen().sumOfRun->IsActive(), ofSong < 1234);
        EXPECT_EQ(Screen().gNewHighScore->IsActive(), ofSong > 0);
    }
}

TEST_F(ResultScene, ThePictureIsOfWhoeverThePlayerSang)
{
    Make({"a:w1"});
    // The portrait is found through the name of the icon: "icons/pip-calm" leads to
    // "portraits/pip". If there is none, the icon itself is shown.
    for (const auto& [icon, portrait] : {std::pair("icons/pip-calm", "portraits/pip"),
                                         {"icons/bram-calm", "portraits/bram"},
                                         {"ui/icon/people", "ui/icon/people"}}) { // an icon without a portrait
        Finish(true);
        Play().singerIcon = Resources::Load<Sprite>(icon);
        Open();
        EXPECT_EQ(FindFirst<SingerPortrait>()->Get<Image>()->sprite, Resources::Load<Sprite>(portrait));
    }
}

TEST_F(ResultScene, MusicAndGroupsFollowTheRating)
{
    Make({"a:w0"});
    struct Case {
        bool isWin;
        float accuracy;
        Rating rating;
        const char *music, *group;
        GameMode mode = GameMode::FreePlay;
    };
    // The music of a won song changes at 90 and at 50 percent, so each limit is tested with the
    // value on it and one just below. A lost song gets the low music even at 99 percent. The group
    // follows the rating instead, and a won song without a rating shows "Bad".
    for (Case c : {Case{true, 90, Rating::PerfectGold, "result-perfect", "Perfect"},
                   {true, 89.99f, Rating::Great, "result-normal", "Great"},
                   {true, 50, Rating::Good, "result-normal", "Good"},
                   {true, 49.99f, Rating::None, "result-low", "Bad"},
                   {true, 99, Rating::None, "result-perfect", "", GameMode::PracticeFreePlay}, // isn't rated
                   {false, 99, Rating::Bad, "result-low", "Lose"}}) {
        ModeChoice::ins->gameMode = c.mode;
        Finish(c.isWin);
        Play().matchRecorder->Accuracy = c.accuracy;
        Play().ratingLevel = c.rating;
        Open();
        Seconds(3);
        EXPECT_TRUE(AudioManager2::Instance().GetBgmClip()->Name().ends_with(c.music)) << c.accuracy;
        // The names of all active groups are joined, so two groups shown at once fail the
        // comparison just like a wrong one.
        std::string groups;
        for (const Ref<Object>& group : {Screen().groupPerfect, Screen().groupExcellent, Screen().groupGreat,
                                         Screen().groupGood, Screen().groupShit, Screen().groupLose})
            groups += group->IsActive() ? group->name : "";
        EXPECT_EQ(groups, c.group) << c.accuracy;
        EXPECT_EQ(Screen().groupWin->IsActive(), c.isWin);
    }
}

TEST_F(ResultScene, AnOldDateOfTheReviewHarmsNobody)
{
    Make({"a:w0"});
    // The play is among the top 12 percent, so it just reaches this limit.
    Set(GameConfig::RATE_APP_TOP_PERCENT, 12);
    Set(GameConfig::STORE_URL, "https://rvx.example/store/");
    // A date in a form that can't be relied on to be readable. It must neither stop the screen nor
    // count as a question asked today.
    PlayerDataPrefs::SetLastTimeShowRateGame("31. Dez. 2025, 9 Uhr");
    // The first round asks and stores the new date, which keeps the second round from asking.
    for (bool isAsked : {true, false}) {
        Finish(true);
        Open();
        EXPECT_TRUE(Screen().btnNext->IsActive());
        Seconds(8);
        EXPECT_EQ(CommonPopup::ins()->IsShown(), isAsked) << "must ask only once a day";
        // Also closes the question of the first round, so that the second starts without one.
        CommonPopup::ins()->Hide();
    }
}

TEST_F(ResultScene, TheReviewWaitsForAnotherQuestion)
{
    Make({"a:w0"});
    Set(GameConfig::RATE_APP_TOP_PERCENT, 12);
    Set(GameConfig::STORE_URL, "https://rvx.example/store/");
    Finish(true);
    Open();
    Seconds(2);
    // Opens another question before the one for the review is due.
    CommonPopup::ins()->Show("", "Get More Coins");
    Seconds(8);
    // The review must not replace a question that the player hasn't answered yet.
    EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "Get More Coins");
    CommonPopup::ins()->Hide();
    Frames();
    // Once the other question is closed, the waiting one follows without further delay.
    EXPECT_TRUE(CommonPopup::ins()->IsShown());
}

TEST_F(ResultButtons, ByModeAndOutcome)
{
    struct Case {
        GameMode mode;
        bool isWin;
        const char* next; ///< how the next song is locked
        // The names of all visible buttons in the order of the list below, separated by spaces.
        std::string buttons;
    };
    const Case cases[] = {
        {GameMode::FreePlay, true, "", "home replay next"},
        {GameMode::FreePlay, true, "ads", "home replay nextByAds"},
        {GameMode::FreePlay, true, "all", "home replay nextByAds nextByCoins"},
        {GameMode::FreePlay, true, "event", "home replay"},
        {GameMode::FreePlay, true, "none", "home replay next"},
        {GameMode::FreePlay, false, "all", "home replay practice"},
        {GameMode::PracticeFreePlay, false, "", "home replay next"},
        {GameMode::PracticeFreePlay, false, "ads", "home replay nextByAds"},
        {GameMode::StoryMode, true, "", "home next"},
        {GameMode::StoryMode, false, "", "home replay practice"},
    };
    Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 3);
    Make({"a:w0", "b:w0"});
    SongCatalog& songCatalog = *SongCatalog::ins;
    songCatalog.GetSong("b")->songName = "The Next One";
    songCatalog.GetSong("b")->NumCoinUnlockRuntime = 60;
    for (const Case& c : cases) {
        const std::string lock = c.next;
        // For "none" the play starts with the last song, so there is no next one to be locked.
        // NEXT is offered all the same.
        SongRun::ins->StartGame(c.mode, lock == "none" ? "b" : "a", false);
        for (const SongRef& song : songCatalog.listSong) {
            song->unlockType = lock == "ads"     ? SongUnlockType::BY_ADS
                               : lock == "event" ? SongUnlockType::BY_EVENT
                                                 : SongUnlockType::ALL;
            // The first song is open in every case. The second is open only where the case names
            // no lock or has no next song.
            PlayerDataPrefs::SetSongUnlocked(c.mode, song->id, song->id == "a" || lock.empty() || lock == "none");
        }
        // One of three advertisements has been watched, which leaves the "x2" checked below.
        PlayerDataPrefs::SetSongAdsUnlock(c.mode, "b", 1);
        Finish(c.isWin);
        Open();
        const RVXGameResult& screen = Screen();
        std::string shown;
        for (auto [button, name] :
             std::initializer_list<std::pair<Ref<Object>, const char*>>{{screen.btnHome, "home"},
                                                                        {screen.btnReplay, "replay"},
                                                                        {screen.btnUnlockAndReplay, "replayByAds"},
                                                                        {screen.btnReplayPractice, "practice"},
                                                                        {screen.btnNext, "next"},
                                                                        {screen.btnUnlockAndNext, "nextByAds"},
                                                                        {screen.btnUnlockByCoinAndNext, "nextByCoins"}})
            if (button->IsActive())
                shown += (shown.empty() ? "" : " ") + std::string(name);
        EXPECT_EQ(shown, c.buttons) << NameOf(c.mode) << (c.isWin ? ", won, next song: " : ", lost, next song: ")
                                    << lock;
        // Also true for the buttons that unlock the next song, because their names begin with
        // "next".
        const bool leadsOn = shown.find("next") != shown.npos;
        // The button for a replay has two looks: calm beside a way to the next song, bright where
        // there is none.
        EXPECT_TRUE(screen.calmReplay->IsActive() == leadsOn && screen.brightReplay->IsActive() != leadsOn) << shown;
        // True only where advertisements are the single way, because the button for coins comes
        // last in the text.
        if (shown.ends_with("nextByAds")) {
            EXPECT_EQ(screen.txtOpenNextSong->Text(), "Open The Next One");
            EXPECT_EQ(screen.txtNumAdsRemainNextSong->Text(), "x2");
        }
        if (shown.ends_with("nextByCoins")) {
            EXPECT_EQ(screen.txtBuyNextSong->Text(), "Buy The Next One");
            EXPECT_EQ(screen.txtNumCoinNeedNextSong->Text(), "60");
        }
    }
}

TEST_F(ResultScene, RecommendsSongsInTheRowsOfTheMode)
{
    Set(GameConfig::ENABLE_RECOMMEND_SONG_IN_RESULT, 1);
    Make({"a:w0", "b:w0"});
    const std::pair<GameMode, const char*> cases[] = {{GameMode::FreePlay, "SongRow"},
                                                      {GameMode::FreePlayShottingGame, "Shooting"},
                                                      {GameMode::FreePlayNoteUp, "SongRow"},
                                                      {GameMode::FreePlayLandscape, "Landscape"}};
    for (auto [mode, row] : cases) {
        SongRun::ins->StartGame(mode, "a", false);
        Finish(true);
        Open();
        Seconds(8);
        const Ref<SongUI> song = Screen().container->GetInChildren<SongUI>();
        ASSERT_TRUE(song) << NameOf(mode);
        // The engine adds "(Clone)" to the name of a copy, so this tells which row was copied.
        EXPECT_EQ(song->GetObject().name, std::string(row) + "(Clone)");
        // The song just played is not recommended, which leaves the other one.
        EXPECT_EQ(song->songID, "b");
    }
}

TEST_F(ResultScene, RecommendsSongsWhereTheWindowHasRoomForOne)
{
    Set(GameConfig::ENABLE_RECOMMEND_SONG_IN_RESULT, 1);
    Make({"a:w0", "b:w0"});
    SongRun::ins->StartGame(GameMode::FreePlay, "a", false);
    Finish(true);
    Open();
    Seconds(10);
    for (const auto& [width, height] : {std::pair(1080, 1920), {1600, 600}, {1600, 1200}}) {
        // The namespace is needed because Screen() is also the fixture's function for the result
        // screen.
        engine::Screen::Fit(width, height);
        // The layout needs a moment to follow the new size of the window.
        Frames(2);
        EXPECT_EQ(Screen().container->IsActive(), height != 600) << width << " x " << height;
    }
}

TEST_F(ResultButtons, WhatEachModeOffers)
{
    Make({"a:w0", "b:w0"});
    auto buttons = [&](GameMode mode, bool isWin) {
        SongRun::ins->StartGame(GameMode::FreePlay, "a", false);
        // Set directly after a start in FreePlay, so that modes can be checked without meeting
        // what their own start would need.
        ModeChoice::ins->gameMode = mode;
        // With both songs open, no button for unlocking takes the place of NEXT.
        for (const char* id : {"a", "b"})
            PlayerDataPrefs::SetSongUnlocked(mode, id, 1);
        Finish(isWin);
        Open();
        const RVXGameResult& screen = Screen();
        std::string shown = screen.btnHome->IsActive() ? "home" : "";
        shown += screen.btnReplay->IsActive() ? " replay" : "";
        shown += screen.btnReplayPractice->IsActive() ? " practice" : "";
        shown += screen.btnNext->IsActive() ? " next" : "";
        return shown;
    };
    // Derives the buttons from the rules of the mode instead of a list, so a mode added later is
    // checked too, as long as the values stay without gaps below GameModeCount.
    auto expected = [](const GameModeRules& rules, bool isWin) {
        const bool isOfList = rules.kind != ModeKind::Weeks && rules.kind != ModeKind::Own;
        // Weeks and modes of their own kind offer no replay after a win.
        if (isWin)
            return isOfList ? "home replay next" : "home next";
        if (rules.kind == ModeKind::Practice)
            return "home replay next";
        const bool isPractisable = rules.kind == ModeKind::Songs || rules.kind == ModeKind::Weeks;
        // Practice is offered only for modes that use the common stage: no scene of their own and
        // not lying.
        const bool isOnOwnStage = rules.scene.empty() && !rules.Has(GameModeRules::Lying);
        return isPractisable && isOnOwnStage ? "home replay practice" : "home replay";
    };
    for (int mode = 0; mode < GameModeCount; ++mode)
        for (bool isWin : {true, false})
            EXPECT_EQ(buttons(GameMode(mode), isWin), expected(RulesOf(GameMode(mode)), isWin))
                << NameOf(GameMode(mode)) << (isWin ? ", won" : ", lost");
}

TEST_F(ResultButtons, ASongIsBoughtOnce)
{
    Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 2);
    Make({"a:w0", "b:w0", "c:w0"});
    SongRun::ins->StartGame(GameMode::BrindleFreePlay, "a",
                            false); // this mode has no scene, so the result screen stays open
    SongCatalog& songCatalog = *SongCatalog::ins;
    for (const SongRef& song : songCatalog.listSong)
        song->NumCoinUnlockRuntime = 60;
    // Enough for two songs at 60 coins, so a second purchase by mistake would show as 30 instead
    // of 90.
    PlayerDataPrefs::SetPlayerCoin(150);
    Finish(true);
    Open();
    Screen().OnClickButtonUnlockByCoinAndNext();
    EXPECT_EQ(CommonPopup::ins()->messageText->Text(), "Buy this song for 60 coins and sing it?");
    // The second button of the question declines, the first one confirms.
    CommonPopup::ins()->OnClickButton2();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 150)
        << "must not be bought before the player confirms it, because the button is where NEXT was";
    // No time passes between these clicks, as when a player hits several buttons at once. Only the
    // first confirmation may pay, and the third song must stay locked.
    for (int i = 0; i < 3; ++i) {
        Screen().OnClickButtonUnlockByCoinAndNext();
        CommonPopup::ins()->OnClickButton1();
        Screen().OnClickBtnNext();
        Screen().OnClickBtnHome();
    }
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 90);
    EXPECT_TRUE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::BrindleFreePlay, "b"));
    EXPECT_FALSE(PlayerDataPrefs::IsSongIdUnlocked(GameMode::BrindleFreePlay, "c"));
    EXPECT_TRUE(Screen().btnNext->IsActive())
        << "a player who cancels the download must not have to buy the song again";
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "a") << "the current song must not change before the next one starts";
    // The purchase must already be written, so that neither coins nor song depend on a later save.
    EXPECT_FALSE(StoredSettings().IsDirty());
    Seconds(3);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    EXPECT_TRUE(Scene().CanLeave()) << "the buttons must work again, because there was no scene to open";
    // One coin less than the price: there is no question and nothing is taken.
    PlayerDataPrefs::SetPlayerCoin(59);
    Screen().OnClickButtonUnlockByCoinAndNext();
    EXPECT_FALSE(CommonPopup::ins()->IsShown());
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 59);
}

TEST_F(ResultButtons, AClearedWeekIsLeftByAnyButtonAndHasPaidBefore)
{
    Make({"a:w0", "b:w1"});
    Scores& scores = *Scores::ins;
    for (bool hasScreen : {false, true}) {
        // The round before has led to the second week, so the first one is set again.
        Weeks::ins->currentWeek = 0;
        SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
        // Starts from 0 so that any coin paid by the buttons would show. The bonus for the week
        // belongs to the play, not to this screen.
        PlayerDataPrefs::SetPlayerCoin(0);
        Finish(true);
        Open();
        // A value that stands out, to see at which click the score of the week is cleared.
        scores.weekScore = 9;
        // Without the panel, NEXT has to leave the result at once.
        if (!hasScreen)
            Scene().gWeekClear.Reset();
        Screen().OnClickBtnNext();
        EXPECT_EQ(scores.weekScore, hasScreen ? 9 : 0) << "the score must be kept while the week screen shows it";
        EXPECT_EQ(Screen().GetObject().IsActive(), !hasScreen);
        // Three ways out are clicked in a row. The week must move on by one, not by three.
        Scene().OnBtnHomeClick();
        Scene().OnBtnClearWeekClick();
        Scene().OnBtnNextClick();
        EXPECT_EQ(scores.weekScore, 0);
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0);
        Seconds(3);
        EXPECT_EQ(Weeks::ins->currentWeek, 1) << "both ways must lead to the week that was unlocked";
    }
}

TEST_F(ResultButtons, PracticeIsOfferedForSongsThatHaveIt)
{
    Make({"a:w0", "b:w0"});
    // The song lists the modes it can be played in, and practice isn't among them.
    SongCatalog::ins->GetSong("b")->gameModesAvailable = {GameMode::FreePlay};
    for (auto [song, isOffered] : {std::pair("a", true), {"b", false}}) {
        SongRun::ins->StartGame(GameMode::FreePlay, song, false);
        Finish(false);
        Open();
        EXPECT_EQ(Screen().btnReplayPractice->IsActive(), isOffered) << song;
    }
}

TEST_F(ResultButtons, PracticeLeadsBackToThePlayThatWasLost)
{
    Make({"a:w0", "b:w0", "c:w0"});
    for (GameMode mode : {GameMode::StoryMode, GameMode::FreePlay}) {
        SCOPED_TRACE(NameOf(mode));
        ModeChoice& modeChoice = *ModeChoice::ins;
        // The difficulty and the swapped characters belong to the play that is lost here. Practice
        // must not use them up, because the player returns to that play.
        modeChoice.SetDifficultyForNextPlay(Difficulty::hell);
        SongRun::ins->StartGame(mode, "b", false);
        ComingPlay& comingPlay = *ComingPlay::ins;
        comingPlay.isSwapCharacter = true;
        Finish(false);
        Open();
        Screen().OnClickBtnReplayPractice();
        EXPECT_EQ(modeChoice.gameMode, GameMode::PracticeFreePlay);
        EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
        Finish(true);
        Open();
        // After practice NEXT leads back instead of on. The third song is there so that a wrong
        // step forward would show.
        Screen().OnClickBtnNext();
        Seconds(3);
        EXPECT_EQ(modeChoice.gameMode, mode);
        EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b") << "must return to the song that was lost";
        EXPECT_EQ(modeChoice.gameDifficultMode, Difficulty::hell);
        EXPECT_TRUE(comingPlay.isSwapCharacter);
        // The memory of the lost play must be gone, or a later practice could lead back to it.
        EXPECT_FALSE(comingPlay.practisedFor);
    }
}

TEST_F(ResultButtons, TheNextSongIsAsHardAsWasChosenForAll)
{
    Make({"a:w0", "b:w0"});
    const std::pair<GameMode, Difficulty> cases[] = {{GameMode::FreePlay, Difficulty::hard},
                                                     {GameMode::PracticeFreePlay, Difficulty::hard},
                                                     {GameMode::EventMode, Difficulty::hell}}; // chosen by the event
    ModeChoice& modeChoice = *ModeChoice::ins;
    for (auto [mode, next] : cases) {
        // Takes back the choice of the round before. Without this, the next line would change the
        // difficulty of a single play and not the one chosen for all.
        modeChoice.RestoreDifficulty();
        modeChoice.gameDifficultMode = Difficulty::hard;
        // Holds for one play: a song after it is hard again, except in the event, which has chosen
        // hell itself.
        modeChoice.SetDifficultyForNextPlay(Difficulty::hell);
        SongRun::ins->StartGame(GameMode::FreePlay, "a", false);
        modeChoice.gameMode = mode;
        EXPECT_EQ(modeChoice.gameDifficultMode, Difficulty::hell);
        EXPECT_EQ(modeChoice.DifficultyOfNextSong(), next) << NameOf(mode);
    }
    modeChoice.gameMode = GameMode::FreePlay;
    Finish(true);
    Open();
    // Confirms with a real change of songs what DifficultyOfNextSong() has announced above.
    Scene().NextLevel();
    Seconds(3);
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b");
    EXPECT_EQ(modeChoice.gameDifficultMode, Difficulty::hard);
}

TEST_F(ResultButtons, AdvertisementsOpenASongStepByStep)
{
    Set(GameConfig::NUMBER_ADS_TO_UNLOCK_SONG, 2);
    Make({"a:w0", "b:w0"});
    OfferAds(true);
    for (int watched : {1, 2}) {
        SongRun::ins->StartGame(GameMode::BrindleFreePlay, "a", false);
        Finish(true);
        Open();
        // A double click and a click on HOME while the advertisement runs must neither count twice
        // nor lead away.
        Screen().OnClickBtnUnlockAndNext();
        Screen().OnClickBtnUnlockAndNext();
        Screen().OnClickBtnHome();
        CloseAd();
        EXPECT_EQ(PlayerDataPrefs::GetSongAdsUnlock(GameMode::BrindleFreePlay, "b"), watched);
        // Two advertisements are needed, so the song stays locked after the first one, although it
        // may be played once.
        EXPECT_EQ(PlayerDataPrefs::IsSongIdUnlocked(GameMode::BrindleFreePlay, "b"), watched == 2);
        Seconds(3);
        EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "b") << "each advertisement must start the song";
    }
}

TEST_F(ResultButtons, NoWayOutLocksTheScreen)
{
    Make({"a:w0", "b:w0"});
    // This mode has no scene to open, so the ways to a song come to nothing and the screen has to
    // become usable again.
    SongRun::ins->StartGame(GameMode::BrindleFreePlay, "a", false);
    const std::pair<const char*, void (*)()> ways[] = {
        {"replay", [] { Screen().OnClickBtnReplay(); }},
        {"next", [] { Screen().OnClickBtnNext(); }},
        {"the advertisement", [] { Screen().OnClickBtnUnlockAndNext(); }},
        {"home", [] {
             // HOME comes last in the list, because from here on no resource can be loaded until
             // the folder is set back.
             Resources::SetFolder("/nowhere"); // the next screen can't be found
             Screen().OnClickBtnHome();
         }}};
    Finish(true);
    Open();
    for (auto [name, press] : ways) {
        press();
        Frames();
        Seconds(3);
        EXPECT_FALSE(IsCovered()) << name;
        EXPECT_TRUE(Scene().CanLeave()) << name;
        EXPECT_EQ(World::Get().ActiveScene(), "GameResult") << name;
    }
    // Later tests load their scenes from here.
    Resources::SetFolder(ContentFolder());
}

TEST_F(ResultButtons, HelpIsOfferedBeforeALostSongIsPlayedAgain)
{
    Make({"a:w0"});
    SongRun::ins->StartGame(GameMode::BrindleFreePlay, "a", false);
    BoostEffectState::ResetBoosts();
    // So that the health boost is offered.
    BoostEffectState::isGhostTapBoost = BoostEffectState::isDuzorAvozBoost = true;
    PlayerDataPrefs::SetBoostItemCount(BoostItemType::Health, 1);
    // The first round uses up the only item, so the second has none to use.
    for (bool hasItem : {true, false}) {
        BoostEffectState::isHealthBoost = false;
        Finish(false);
        Open();
        // Without advertisements, a player who has no item can't get the boost in another way.
        OfferAds(false);
        Screen().OnClickBtnReplay();
        Seconds(2);
        Ref<BoostOffer> offer = FindFirst<BoostOffer>();
        ASSERT_TRUE(offer);
        EXPECT_FALSE(IsCovered());
        // The buttons behind the offer must stay locked until it is answered.
        EXPECT_FALSE(Scene().CanLeave());
        offer->Use();
        EXPECT_EQ(BoostEffectState::isHealthBoost, hasItem);
        EXPECT_EQ(BoostEffectState::CountLeft(BoostItemType::Health), 0);
        BoostEffectState::BeginPlay(); // as the play does, like the next call
        BoostEffectState::UseUp();
        EXPECT_EQ(BoostEffectState::Works(BoostItemType::Health), hasItem);
        // Using an item closes the offer and starts the song. Without one the offer stays open
        // until it is declined.
        if (!hasItem)
            offer->Decline(); // there is no advertisement
        EXPECT_TRUE(IsCovered()) << "must leave the result screen";
        Seconds(1);
        EXPECT_FALSE(FindFirst<BoostOffer>());
        EXPECT_TRUE(Scene().CanLeave());
    }
    // The boosts are static and would carry over into the next test.
    BoostEffectState::ResetBoosts();
}

namespace {

// Brings each test to the point where the panel of a cleared week has just opened. The first week
// may hold only the song "a", because that one is played as its last.
class WeekClear : public ResultTest {
protected:
    /// Wins the last song of the first week and clicks NEXT. `isServers`: the last song comes from a server.
    void ClearWeek(const std::vector<std::string>& songs, bool isTry, bool isServers = false)
    {
        Set(GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK, 0);
        Make(songs);
        SongCatalog::ins->listAllSongs.back()->isIncludeInBuild = !isServers;
        // `isTry` plays a week that isn't unlocked, which must leave no trace in the progress.
        SongRun::ins->StartGame(GameMode::StoryMode, "a", isTry);
        Finish(true);
        Open();
        Screen().OnClickBtnNext();
        // Gives the panel time to open, but not yet to play its animation.
        Frames(2);
    }
    static RVXWeekClear& Panel() { return *FindFirst<RVXWeekClear>(); }
};

} // namespace

TEST_F(WeekClear, TheNextWeekOpensBeforeTheEyesOfThePlayer)
{
    ClearWeek({"a:w0", "b:w1", "c:w1"}, false);
    SongCatalog& songCatalog = *SongCatalog::ins;
    // The names can still be set here, because the panel writes them only later.
    songCatalog.listSong[1]->songName = "Bee";
    songCatalog.listSong[2]->songName = "Sea";
    songCatalog.listSong[2]->singer = "Dusty";
    Seconds(4);
    EXPECT_TRUE(Panel().txtResult->Text().starts_with("SINGERS OF W0 - NORMAL\n")) << Panel().txtResult->Text();
    EXPECT_EQ(Panel().txtResult2->Text(), "<color=#FBEF73>SINGERS OF W1, DUSTY</color>\nBee - Sea");
    // The lock is still fully visible after 4 seconds and gone after 6, so the player sees it
    // open.
    EXPECT_EQ(Panel().weekProgressionUI->weekItems[1]->lockIcon->Alpha(), 1);
    Seconds(2);
    EXPECT_EQ(Panel().weekProgressionUI->weekItems[1]->lockIcon->Alpha(), 0);
    EXPECT_TRUE(Panel().isPlayed);
    EXPECT_TRUE(Panel().btnNext->IsActive());
}

TEST_F(WeekClear, EachPanelBringsItsOwnCoinsToTheBalance)
{
    constexpr int OfSong = 5;
    auto shown = [] { return ParseInt(FindFirst<PlayerInfo>()->coinText->Text()).value_or(-1); };
    Make({"a:w0", "b:w1"});
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    const int ofWeek = Scores::ins->GetCoinBonusWhenClearWeek();
    // If a week paid nothing, the sums below would be right even without any counting.
    ASSERT_GT(ofWeek, 0);
    // The screen must first take off what it is about to show. It begins with 100, adds the 5 of
    // the song, and the panel of the week adds the rest.
    PlayerDataPrefs::SetPlayerCoin(100 + OfSong + ofWeek); // the play has stored both
    Finish(true);
    Open();
    EXPECT_EQ(shown(), 100);
    Seconds(4);
    EXPECT_EQ(shown(), 100 + OfSong);
    Screen().OnClickBtnNext();
    Frames(2);
    // Opening the panel must neither add its coins at once nor fall back to an earlier balance.
    EXPECT_EQ(shown(), 100 + OfSong);
    Seconds(8);
    EXPECT_EQ(shown(), 100 + OfSong + ofWeek);
}

TEST_F(WeekClear, PresentsWaitUntilAllIsTold)
{
    ClearWeek({"a:w0", "b:w1"}, false);
    EXPECT_FALSE(IsResultTold());
    Seconds(7);
    EXPECT_TRUE(IsResultTold());
    // The controller survives a change of scene, so it has to go before Make() sets up other
    // songs. The settings are erased too, because they hold the finished week.
    DestroyNow(&LevelController::ins->GetObject());
    StoredSettings().EraseAll();

    ClearWeek({"a:week3"}, false);
    Seconds(15);
    // The last week leads on to the end of the story, which counts as part of the result until the
    // player leaves it.
    EXPECT_FALSE(IsResultTold()) << "nothing must cover the end of the story";
    FindFirst<StoryEndController>()->OnBtnHomeClick();
    Seconds(2);
    EXPECT_TRUE(IsResultTold());
}

TEST_F(WeekClear, IsNotLeftByTheDoubleClickThatOpensIt)
{
    ClearWeek({"a:w0", "b:w1"}, false);
    const Ref<Button> home = Panel().GetObject().FindDeep("Home")->Get<Button>();
    // The button lies where a second click may still land, so it must not react in the first
    // moment.
    EXPECT_FALSE(home->IsInteractable());
    Seconds(1);
    EXPECT_TRUE(home->IsInteractable());
}

TEST_F(WeekClear, TheStoryEndsOnlyWhereNoOtherWeekFollows)
{
    struct Case {
        std::vector<std::string> songs;
        bool isTry;
        const char* scene;
        bool isServers = false;
    };
    // An end belongs to "week3" and not to "w4". It is shown if no week of the program itself
    // follows, so a week from a server doesn't hold it back, while a trial does.
    for (const Case& c : {Case{{"a:week3"}, false, "End-week3"}, Case{{"a:week3"}, true, "GameResult"},
                          Case{{"a:week3", "b:w4"}, false, "GameResult"}, Case{{"a:w4"}, false, "GameResult"},
                          Case{{"a:week3", "b:w4"}, false, "End-week3", true}}) {
        ClearWeek(c.songs, c.isTry, c.isServers);
        Seconds(2);
        EXPECT_EQ(World::Get().ActiveScene(), c.scene)
            << c.songs.size() << " songs, " << (c.isTry ? "on trial" : "unlocked")
            << (c.isServers ? ", a server's" : "");
        // The story also counts as finished after "w4", although that week has no end to show.
        EXPECT_EQ(IsStoryFinished(), !c.isTry && (c.isServers || c.songs.size() == 1));
        if (c.isServers) {
            FindFirst<StoryEndController>()->OnBtnHomeClick();
            EXPECT_EQ(Weeks::ins->currentWeek, 1) << "the server's week must follow the end";
        }
        DestroyNow(&LevelController::ins->GetObject());
        StoredSettings().EraseAll();
    }
}

TEST_F(WeekClear, NobodyMissesTheEndOfTheStory)
{
    Make({"a:w0", "b:week3"});
    ModeSelectController::preSubscene.clear(); // another test may have left a panel here
    for (const bool isLast : {false, true})
        for (const bool isHome : {true, false}) {
            SongRun::ins->StartGame(GameMode::StoryMode, isLast ? "b" : "a", false);
            Finish(true);
            Open();
            // As when a song in the list of the best players is clicked.
            isHome ? Scene().OnBtnHomeClick() : Scene().GoToPanel("search_a");
            // The list of the best players is opened only if the end of the story doesn't come
            // first. The exchange also empties the name for the next round.
            EXPECT_EQ(std::exchange(ModeSelectController::preSubscene, ""), isLast || isHome ? "" : "search_a");
            Seconds(3);
            EXPECT_EQ(World::Get().ActiveScene(), isLast ? "End-week3" : SceneNames::SCENE_MODE_SELECT());
            EXPECT_EQ(std::string(PendingEndOfStory), "") << "the end of the story must be shown only once";
        }
}

TEST_F(WeekClear, TheEndOfTheStoryWaitsForWhoClosesTheProgram)
{
    Make({"a:week3"});
    SongRun::ins->StartGame(GameMode::StoryMode, "a", false);
    // Finishes the week without the result screen, as when the program is closed before the end
    // was shown.
    SongRun::ins->FinishWeek();
    // Only the controller goes. The stored settings stay, because they must carry the pending end
    // into the next start.
    DestroyNow(&LevelController::ins->GetObject());
    Make({"a:week0", "b:week3"});
    // The first start shows the end that was missed, the second goes to the menu as usual.
    for (const std::string& next : {std::string("End-week3"), SceneNames::SCENE_MODE_SELECT()}) {
        LoadScene("Home");
        Seconds(1);
        FindFirst<HomeController>()->EnterGame();
        Seconds(2);
        EXPECT_EQ(World::Get().ActiveScene(), next);
    }
    EXPECT_FALSE(Weeks::ins->IsWeekCompleted(GameMode::StoryMode, 0))
        << "showing the end of the story must not finish a week";
}

TEST_F(WeekClear, TheEndLeadsToTheEventThatRuns)
{
    for (const bool isRunning : {true, false}) {
        ClearWeek({"a:week3"}, false);
        LevelController& levels = *LevelController::ins;
        // The event contains the week that ends the story, which is why the end can offer it.
        auto event = std::make_shared<EventDataMaster>();
        event->eventId = "fair";
        event->eventWeeksData = {{"week3", "", Difficulty::easy, {}}};
        // The catalog hands out its songs as read-only, so the cast is needed to add an event
        // after they were made.
        if (isRunning)
            std::const_pointer_cast<SongData>(std::shared_ptr<const SongData>(SongCatalog::ins->songData))
                ->eventDataMasters = {event};
        // Stands for the points of the cleared week, which must not count towards what is played
        // next.
        Scores::ins->weekScore = 5;
        Seconds(2);
        StoryEndController& end = *FindFirst<StoryEndController>();
        EXPECT_EQ(end.btnEncore->IsActive(), isRunning);
        isRunning ? end.OnBtnEncoreClick() : end.OnBtnHomeClick();
        EXPECT_EQ(Scores::ins->weekScore, 0) << "the score of the next week must start from 0";
        Seconds(2);
        EXPECT_EQ(World::Get().ActiveScene(), isRunning ? "EventRegular" : SceneNames::SCENE_MODE_SELECT());
        EXPECT_EQ(ModeChoice::ins->eventId, isRunning ? "fair" : "");
        DestroyNow(&levels.GetObject());
        StoredSettings().EraseAll();
    }
}

TEST_F(WeekClear, BehindTheLastWeekAndATriedOneNothingOpens)
{
    // Two reasons for the same picture: there is no week behind the last one, and a trial unlocks
    // none.
    for (bool isTry : {false, true}) {
        if (isTry)
            ClearWeek({"a:w0", "b:w1"}, true);
        else
            ClearWeek({"a:w0"}, false);
        Seconds(7);
        const LevelController& levels = *LevelController::ins;
        EXPECT_TRUE(Panel().isPlayed);
        EXPECT_FALSE(Panel().gUnlockWeek->IsActive());
        EXPECT_FALSE(Panel().btnNext->IsActive());
        EXPECT_FALSE(Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, 1));
        // A week on trial is not marked as completed, although its last song was won.
        EXPECT_EQ(Weeks::ins->IsWeekCompleted(GameMode::StoryMode, 0), !isTry);
        DestroyNow(&levels.GetObject());
        StoredSettings().EraseAll();
    }
}

/*
 * Plays events from the menu screen to their last song and checks which week comes next, when a
 * week counts as cleared and when its reward is paid. The fixture's event runs w1, w0 while its
 * songs run w0, w1, so a mix-up of the two orders shows. OpenEvent enters the screen and SingWeek
 * wins the next week; the outcome is read from Weeks, SongCatalog and the player's coins, which
 * carry over from step to step within a test.
 */
#include "engine/scene/Resources.h"
#include "engine/ui/Button.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/levels/Weeks.h"
#include "game/menus/events/EventController.h"
#include "game/menus/events/OwedEventRewards.h"
#include "game/menus/weeks/WeekButton.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// An event with two weeks, in another order than in the story. The first one has two rewards: coins, and null for a
/// reward that this version doesn't know.
class EventTest : public MenuTest {
protected:
    EventTest()
    {
        std::filesystem::copy_file(ContentFolder() + "/scenes/EventRegular.scene",
                                   folder.path + "/content/scenes/EventRegular.scene");
        auto coins = std::make_shared<RewardData>();
        coins->rewardType = RewardType::GET_COIN;
        coins->num = 7;
        event->eventId = "fair";
        event->eventName = "Fair";
        // Position 0 of the event is w1 and position 1 is w0. Weeks::currentWeek counts in this
        // order, so 0 leads to songs b and c, 1 leads to a, and 2 means that both weeks are
        // cleared.
        event->eventWeeksData = {{"w1", "Second", Difficulty::hell, {coins, nullptr}},
                                 {"w0", "First", Difficulty::easy, {}}};
        Make({"a:w0", "b:w1", "c:w1"});
        // The catalogue gets the same object, not a copy, so a test can change event later and the
        // next OpenEvent sees it.
        SongCatalog::ins->songData->eventDataMasters = {event};
        ModeChoice::ins->eventService.SelectEvent("fair");
        PlayerDataPrefs::SetPlayerCoin(0);
    }

    void OpenEvent()
    {
        // Home comes first, so that the event screen is left and built anew if it is open already.
        Open("Home");
        Open("EventRegular");
        Seconds(0.5);
    }
    static EventController& Screen() { return *FindFirst<EventController>(); }
    static WeekEventRewardRegularItemUI& Reward() { return *FindFirst<WeekEventRewardRegularItemUI>(); }
    /// Starts the next week of the event and wins all its songs.
    static void SingWeek()
    {
        Screen().OnNextClicked();
        Seconds(3);
        SongRun::ins->FinishWeek();
        // OnNextClicked has started the first song, which the call above finishes; the loop plays
        // the rest. For w1 that is c after b, and for w0 there is nothing left after a.
        while (const SongRef next = SongRun::ins->NextSong()) {
            SongRun::ins->StartGame(GameMode::EventMode, next->id, false);
            SongRun::ins->FinishWeek();
        }
    }

    std::shared_ptr<EventDataMaster> event = std::make_shared<EventDataMaster>();
};

} // namespace

TEST_F(EventTest, LeadsFromWeekToWeekAndRoundAgain)
{
    OpenEvent();
    EXPECT_EQ(Screen().tListHolder->ChildCount(), 3);
    // The reward can be taken only while its object has a Button, so none may be there before the
    // week is won.
    EXPECT_FALSE(Reward().GetObject().Get<Button>());
    SingWeek();
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::hell);
    SongCatalog& songCatalog = *SongCatalog::ins;
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "c");
    Weeks& weeks = *Weeks::ins;
    EXPECT_EQ(weeks.GetCurrentWeekUnlock(), 1);

    OpenEvent();
    EXPECT_EQ(weeks.currentWeek, 1);
    // The first press pays the waiting reward, and the one in SingWeek then starts w0. The null
    // reward beside the coins adds nothing.
    Screen().OnNextClicked();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);
    EXPECT_FALSE(Reward().GetObject().Get<Button>()) << "the reward must not be offered twice";
    SingWeek();
    EXPECT_EQ(ModeChoice::ins->gameDifficultMode, Difficulty::easy);

    OpenEvent();
    // 2 is past the last position, so the next press begins again at w1 with its first song, b.
    EXPECT_EQ(weeks.currentWeek, 2);
    Screen().OnNextClicked();
    Seconds(3);
    EXPECT_EQ(songCatalog.GetCurrentSong()->id, "b");
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);

    // The kept run points at c, the second song of w1, so the week is under way but not won.
    SongRun::ins->KeepRun(songCatalog.GetNextSong());
    OpenEvent();
    EXPECT_TRUE(Screen().btnNext->Get<WeekButton>()->halfWay->IsActive())
        << "the week must be marked as half finished, because it continues with c";
}

TEST_F(EventTest, AWeekIsClearedWhenItsLastSongIsWon)
{
    OpenEvent();
    Screen().OnNextClicked();
    Seconds(3);
    SongRun& songRun = *SongRun::ins;
    songRun.FinishWeek();
    EXPECT_EQ(Weeks::ins->GetCurrentWeekUnlock(), 0);
    songRun.StartGame(GameMode::EventMode, songRun.NextSong()->id, false);
    songRun.FinishWeek(); // as if the program was closed while the result is shown
    EXPECT_EQ(Weeks::ins->GetCurrentWeekUnlock(), 1);
    EXPECT_FALSE(songRun.NextSong());
}

TEST_F(EventTest, ARewardWaitsUntilItIsTapped)
{
    OpenEvent();
    SingWeek();
    OpenEvent();
    Reward().GetObject().Get<Button>()->Click();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);
    EXPECT_TRUE(Reward().gFinished->IsActive());
    EXPECT_FALSE(Reward().GetObject().Get<Button>());
    OpenEvent();
    EXPECT_TRUE(Reward().gFinished->IsActive());
    EXPECT_FALSE(Reward().GetObject().Get<Button>());
}

TEST_F(EventTest, ARewardOutlivesItsEventAndItsSongs)
{
    // Two ways to make the reward unreachable on the screen: the end time has passed, or w1 has no
    // songs left. The second removes songs from the catalogue for good, so it must run last, while
    // the end time is cleared at the start of each pass.
    const std::function<void()> ends[] = {[&] { event->endTime = "07/01/2020 09:00:00PM"; },
                                          [&] {
                                              std::erase_if(SongCatalog::ins->songData->listSong,
                                                            [](const SongRef& song) { return song->weekId == "w1"; });
                                              SongCatalog::ins->PrepareListSong();
                                          }};
    for (const auto& end : ends) {
        // Forgets the cleared week and the claim of the pass before; otherwise nothing would be
        // owed the second time.
        StoredSettings().EraseAll();
        PlayerDataPrefs::SetPlayerCoin(0);
        event->endTime.clear();
        OpenEvent();
        SingWeek();
        GiveOwedEventRewards();
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 0)
            << "the reward must wait on the event's screen while the player can take it there";
        end();
        GiveOwedEventRewards();
        // The second call must find the reward claimed, so the coins stay at 7 and don't become
        // 14.
        GiveOwedEventRewards();
        EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 7);
    }
}

/// A newer list from a server may lack songs of a running event.
TEST_F(EventTest, LeadsPastWeeksWhoseSongsAreGone)
{
    event->eventWeeksData.insert(event->eventWeeksData.begin() + 1, {"gone", "Gone", Difficulty::easy, {}});
    OpenEvent();
    EXPECT_EQ(Screen().tListHolder->ChildCount(), 3);
    SingWeek();
    OpenEvent();
    Screen().OnNextClicked(); // takes the reward
    SingWeek();
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "a");
    OpenEvent();
    // Weeks without songs aren't counted: of w1, gone and w0 only two can be played, so 2 means
    // that all are cleared.
    EXPECT_EQ(Weeks::ins->currentWeek, 2);
}

TEST_F(EventTest, AWeekThatGoesHandsItsMarkToNoOther)
{
    OpenEvent();
    SingWeek();
    // The reference stays valid as long as nothing is added to or removed from eventWeeksData, so
    // the id can be put back through it below.
    std::string& first = event->eventWeeksData.front().weekId;
    const std::string id = std::exchange(first, "gone");
    OpenEvent();
    EXPECT_EQ(Weeks::ins->currentWeek, 0) << "the other week was not played, so it must not count as cleared";
    SingWeek();
    EXPECT_EQ(SongCatalog::ins->GetCurrentSong()->id, "a");
    first = id;
    OpenEvent();
    EXPECT_EQ(Weeks::ins->currentWeek, 2);
}

/// Otherwise players would get the rewards of weeks that they haven't played.
TEST_F(EventTest, WeeksThatComeAndGoLeaveTheOthersAsTheyAre)
{
    event->eventWeeksData.insert(event->eventWeeksData.begin(), {"w2", "Lately", Difficulty::easy, {}});
    OpenEvent();
    SingWeek();
    OpenEvent();
    EXPECT_EQ(Weeks::ins->currentWeek, 1) << "w2 has no songs and w1 is cleared, so w0 must be next";

    const auto late = std::make_shared<Song>();
    late->id = "late";
    late->weekId = "w2";
    SongCatalog::ins->songData->listSong.push_back(late);
    SongCatalog::ins->PrepareListSong();
    OpenEvent();
    // w2 now has a song and stands in front, so the positions are w2, w1, w0. The player stays at
    // w0, which moved from 1 to 2.
    EXPECT_EQ(Weeks::ins->currentWeek, 2);

    std::erase_if(SongCatalog::ins->songData->listSong, [](const SongRef& song) { return song->weekId != "w0"; });
    SongCatalog::ins->PrepareListSong();
    OpenEvent();
    EXPECT_EQ(Weeks::ins->currentWeek, 0) << "w0 was not played yet";
}

TEST_F(EventTest, WithoutSongsItStaysAndSaysSo)
{
    event->eventWeeksData = {{"nowhere", "Lost", Difficulty::easy, {}}};
    OpenEvent();
    Screen().OnNextClicked();
    Seconds(1);
    EXPECT_EQ(Scene(), "EventRegular");
    event->eventWeeksData.clear();
    OpenEvent();
    Screen().OnNextClicked();
    Seconds(1);
    EXPECT_EQ(Scene(), "EventRegular");
    Screen().OnQuitClicked();
    Seconds(2);
    EXPECT_EQ(Scene(), "ModeSelect5");
    EXPECT_EQ(ModeChoice::ins->eventId, "");
}

TEST_F(EventTest, TheOlderKindUnlocksWhatItNames)
{
    EventData older{
        .eventId = "old",
        .listEventReward = {{.weekIndex = 1, .rewardType = EventRewardType::GirlFriend, .rewardId = "gf"},
                            {.weekIndex = 0, .rewardId = "me"},
                            {.weekIndex = 1, .rewardType = EventRewardType::ArrowTheme, .rewardId = "arrow"}},
        .listWeekSetting = {{.index = 1, .weekName = "x"}, {.index = 1, .weekName = "y"}}};
    EXPECT_EQ(older.GetWeekSetting(1)->weekName, "x");
    EXPECT_EQ(older.GetWeekSetting(7), nullptr);
    older.ClaimWeekRewards(1);
    EXPECT_TRUE(older.listEventReward[0].IsClaimed("old"));
    EXPECT_FALSE(older.listEventReward[1].IsClaimed("old"));
    // One claim unlocks both rewards of week 1, each under the prefix of its kind.
    EXPECT_TRUE(PlayerDataPrefs::IsUnlockFlagSet("GF-", "gf") && PlayerDataPrefs::IsUnlockFlagSet("NOTE-", "arrow"));
    EXPECT_FALSE(PlayerDataPrefs::IsUnlockFlagSet("", "me"));
}

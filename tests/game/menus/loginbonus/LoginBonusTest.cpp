/*
 * Plays visits to the home screen at chosen times and checks how the login calendar counts days,
 * opens its popup and pays out coins. Each visit destroys the old screen and builds a new one with
 * its own controller and popup, while the stored progress and the calendar collection stay, so the
 * visits of a test build on each other. The clock and the time zone have to be set before the
 * visit that depends on them.
 */
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/GameClock.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/menus/loginbonus/LoginBonusController.h"
#include "game/progress/rewards/RewardSystem.h"
#include "game/sound/AudioManager2.h"
#include "tests/game/levels/TestLevels.h"

#include <cstdlib>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class LoginBonusTest : public LevelTest {
protected:
    LoginBonusTest()
    {
        collection->listLoginBonusMasters = {Calendar("week")};
        Set(PlayerDataPrefs::isLoginBonusShown, false);
        PlayerDataPrefs::SetPlayerCoin(0);
        AudioManager2::Instance(); // its first use stores the volume levels
    }
    // Clock, time zone and debug mode belong to the whole process, so they would reach into later
    // tests. The zone ends as XXX0, which is UTC.
    ~LoginBonusTest() override
    {
        SetWallClock({});
        SetZone(0);
        PlayerDataPrefs::isDebugMode = false;
    }

    // Makes a calendar of three days that pay 10, 20 and 30 coins, and sets no start or end time.
    static LoginBonusRef Calendar(std::string id)
    {
        auto calendar = std::make_shared<LoginBonusMaster>();
        calendar->id = std::move(id);
        for (int day = 1; day <= 3; ++day) {
            auto coins = std::make_shared<RewardData>();
            coins->rewardType = RewardType::GET_COIN;
            coins->num = day * 10;
            calendar->days.push_back({.day = day, .rewards = {coins}});
        }
        return calendar;
    }
    /// Sets the time zone, in hours ahead of UTC.
    static void SetZone(int hours)
    {
        // TZ counts hours west of UTC, so the sign is turned: 14 hours ahead becomes XXX-14 and 11
        // hours behind becomes XXX11. The letters are needed as a zone name of at least three
        // characters.
        setenv("TZ", ("XXX" + std::to_string(-hours)).c_str(), 1);
        tzset();
    }

    /// Opens the home screen at this time. Returns how many days were counted.
    int Visit(const char* utc)
    {
        SetWallClock(DateTime::Parse(utc));
        return Visit();
    }
    int Visit()
    {
        if (screen)
            DestroyNow(screen);
        screen = CreateObject("Home");
        // The screen stays inactive until the controller has its collection, popup and button, so
        // it doesn't run with fields that are still empty.
        screen->SetActive(false);
        popup = Instantiate(Resources::Template("menu/LoginBonus"), screen)->Get<LoginBonusPopup>();
        popup->Hide();
        const Ref<LoginBonusController> controller = screen->Add<LoginBonusController>();
        controller->loginBonusCollection = collection;
        controller->loginBonusPopup = popup;
        controller->calendarButton = button = CreateObject("Calendar", screen.Get());
        screen->SetActive(true);
        Frames();
        return PlayerDataPrefs::GetLoginDay("week");
    }
    bool IsOpen() const { return popup->GetObject().IsActive(); }

    std::shared_ptr<LoginBonusCollection> collection = std::make_shared<LoginBonusCollection>();
    Ref<Object> screen, button;
    Ref<LoginBonusPopup> popup;
};

} // namespace

TEST_F(LoginBonusTest, CountsDaysOnWhichThePlayerComes)
{
    SetZone(0);
    EXPECT_EQ(Visit("2030-03-01 23:59:00"), 1);
    EXPECT_EQ(Visit("2030-03-01 23:59:59"), 1);
    EXPECT_EQ(Visit("2030-03-02 00:00:00"), 2) << "a new day must count from midnight on";
    EXPECT_EQ(Visit("2030-03-09 12:00:00"), 3) << "days without a visit must not count";
    // The steps to and fro show that the stored date follows the clock back: after 9 March gave 3,
    // the 8th adds nothing, yet the 9th counts a second time and gives 4.
    EXPECT_EQ(Visit("2030-03-08 12:00:00"), 3) << "an earlier date must not count";
    EXPECT_EQ(Visit("2030-03-08 13:00:00"), 3);
    EXPECT_EQ(Visit("2030-03-09 12:00:00"), 4) << "the next later date must count again";

    // 12:00 UTC is 02:00 on 10 March here. The next zone makes it 01:00 on 9 March, one day back,
    // which adds nothing.
    SetZone(14);
    EXPECT_EQ(Visit("2030-03-09 12:00:00"), 5) << "it is already the next day in this time zone";
    SetZone(-11);
    EXPECT_EQ(Visit("2030-03-09 12:00:00"), 5);

    EXPECT_EQ(Visit("2041-03-09 12:00:00"), 6) << "a date far in the future must count";
    // A jump back of eleven years counts, unlike the steps back by one day above.
    EXPECT_EQ(Visit("2030-03-10 12:00:00"), 7) << "after a wrong date in the future, the next correct date must count";
    EXPECT_EQ(Visit("2030-03-10 13:00:00"), 7);

    PlayerDataPrefs::isDebugMode = true;
    GameClock::SetDebugTime(*DateTime::Parse("2030-03-20 10:00:00"));
    EXPECT_EQ(Visit(), 8) << "testers can set a clock of their own";
    EXPECT_EQ(Visit(), 8);
}

TEST_F(LoginBonusTest, ADateThatCantBeReadStopsNothing)
{
    PlayerDataPrefs::SetLastLoginDate("yesterday");
    EXPECT_EQ(Visit("2030-03-01 12:00:00"), 1);
    EXPECT_EQ(Visit("2030-03-02 12:00:00"), 2);
}

TEST_F(LoginBonusTest, DaysWithoutACalendarAreNotCountedLater)
{
    Set(GameConfig::IS_LOGIN_BONUS_ENABLED, 0);
    EXPECT_EQ(Visit("2030-03-01 08:00:00"), 0);
    GameConfig::IS_LOGIN_BONUS_ENABLED = 1;
    // The visit at 08:00 used up 1 March although the calendar was off, so switching it on before
    // noon adds nothing for that date.
    EXPECT_EQ(Visit("2030-03-01 12:00:00"), 0);
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(button->IsActive());

    // The month comes first: read as 3 February, the calendar would already run at 11:59:59 on 2
    // March and that visit would count.
    collection->listLoginBonusMasters.front()->startTime = "03/02/2030 12:00:00";
    // A date without a time means its midnight, and the end is exclusive: the visit on 4 March at
    // 00:00:00 adds nothing.
    collection->listLoginBonusMasters.front()->endTime = "2030-03-04";
    // Put in front, so that week is reached only if a calendar with an unreadable start is passed
    // over. From here on front() is the broken one.
    collection->listLoginBonusMasters.insert(collection->listLoginBonusMasters.begin(), Calendar("broken"));
    collection->listLoginBonusMasters.front()->startTime = "soon";
    EXPECT_EQ(Visit("2030-03-02 11:59:59"), 0);
    EXPECT_EQ(Visit("2030-03-03 12:00:00"), 1);
    EXPECT_EQ(Visit("2030-03-04 00:00:00"), 1);
    EXPECT_FALSE(button->IsActive()) << "the button must be hidden after the end of the calendar";
}

TEST_F(LoginBonusTest, TheTitleIsSeenAfterAFilmToo)
{
    const Ref<Object> film = CreateObject("Film");
    film->Add<Canvas>();
    film->Add<Image>()->color = {0, 0, 0, 1};
    Visit("2030-03-01 12:00:00");
    // Longer than the wait of 61 to 120 frames that the checks below allow, so a wait that ran on
    // behind the film would have opened the popup.
    Frames(200);
    EXPECT_FALSE(IsOpen());
    DestroyNow(film);
    Frames(60);
    EXPECT_FALSE(IsOpen()) << "must wait until the title was visible for a moment";
    Frames(60);
    EXPECT_TRUE(IsOpen());
}

TEST_F(LoginBonusTest, EachPressTakesTheFirstDayThatWaits)
{
    AudioManager2::Instance(); // its first use stores the volume levels
    // One day is already counted and the visit adds the second, so the rewards of days 1 and 2
    // wait while day 3 is not reached.
    PlayerDataPrefs::SetLoginDay("week", 1);
    Visit("2030-03-01 12:00:00");
    Frames(60);
    EXPECT_FALSE(IsOpen()) << "must wait until the title was visible for a moment";
    Frames(60);
    ASSERT_TRUE(IsOpen());
    EXPECT_EQ(popup->loginDayTxt->Text(), "Days in Wick: 2");
    EXPECT_EQ(popup->container->ChildCount(), 3);
    EXPECT_GT(popup->loginDayTxt->GetTransform().Position().y, popup->container->Child(0)->transform.Position().y)
        << "the number of days must be the title above the days";
    popup->Claim();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 10);
    EXPECT_FALSE(StoredSettings().IsDirty())
        << "the reward must be stored at once, or a killed program loses it or gives it twice";
    EXPECT_TRUE(popup->btnClaim->IsActive());
    popup->Claim();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30);
    EXPECT_FALSE(popup->btnClaim->IsActive());
    popup->Claim();
    EXPECT_EQ(PlayerDataPrefs::GetPlayerCoin(), 30);
    Frames(2);
    EXPECT_TRUE(IsOpen());
    while (const Ref<RewardReceivedPopup> reward = FindFirst<RewardReceivedPopup>())
        reward->Hide();
    Frames();
    EXPECT_FALSE(IsOpen()) << "must close together with the last reward";

    Visit("2030-03-02 12:00:00");
    Frames(120);
    EXPECT_FALSE(IsOpen()) << "must open by itself only once in a run of the program";
    screen->Get<LoginBonusController>()->ShowLoginBonusPopup();
    EXPECT_TRUE(IsOpen() && popup->btnClaim->IsActive());
    EXPECT_EQ(popup->loginDayTxt->Text(), "The last day of this calendar!");
    EXPECT_TRUE(button->IsActive());
    popup->Claim();
    Visit("2030-03-03 12:00:00");
    EXPECT_FALSE(button->IsActive()) << "the button must be hidden after the last reward";
}

/*
 * Checks the dialogs that step in front of the player: a newer version for a week, leaving the
 * game, a forced update and a rating. They are created from templates or bare objects and driven
 * by clicks, key presses and settings, and the checks read whether a dialog is shown and whether
 * play goes on. The last test puts a test server in the place of the backup server to tell an
 * answer from no answer.
 */
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/scene/Resources.h"
#include "engine/ui/InputField.h"
#include "engine/ui/StepBack.h"
#include "game/levels/Weeks.h"
#include "game/menus/notices/ExitGamePopup.h"
#include "game/menus/notices/FrcUpdt.h"
#include "game/menus/notices/NewVersion.h"
#include "game/menus/notices/NoticeForceUpdateController.h"
#include "game/menus/notices/RatePopup.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "tests/game/menus/MenuTest.h"
#include "tests/server/TestServer.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class NoticesTest : public MenuTest {};

TEST_F(NoticesTest, AnotherVersionIsOfferedForItsWeeksOnly)
{
    // Entries are compared exactly, with case and spaces: week2 differs from Week2, and week3 is
    // missed because its entry begins with a space.
    Set(GameConfig::WEEK_ID_HAS_NEW_VERSION, "week1,Week2, week3");
    std::string offered;
    for (const char* week : {"week1", "week2", "Week2", "week3", ""})
        if (NoticeNewVersionController::HasNewVersionOfWeek(week))
            offered += std::string(week) + " ";
    EXPECT_EQ(offered, "week1 Week2 ");

    const Ref<NoticeNewVersionController> notice = CreateObject("Notice")->Add<NoticeNewVersionController>();
    auto song = std::make_shared<Song>();
    song->weekId = "week1";
    song->songName = "Lamp";
    song->singer = "Bram";
    int wentOn = 0;
    auto goOn = [&] { ++wentOn; };
    // Without a song there is nothing to offer, so play goes on at once; with one it waits for the
    // second button.
    notice->CheckAndShowNewGameVersionPopup(nullptr, "", goOn);
    EXPECT_EQ(wentOn, 1);
    notice->CheckAndShowNewGameVersionPopup(song, "", goOn);
    EXPECT_NE(CommonPopup::ins()->messageText->Text().find("<color=#FF8000>Lamp</color> by <color=#FF8000>Bram<"),
              std::string::npos);
    CommonPopup::ins()->OnClickButton1();
    EXPECT_TRUE(CommonPopup::ins()->IsShown() && wentOn == 1);
    CommonPopup::ins()->OnClickButton2();
    EXPECT_TRUE(!CommonPopup::ins()->IsShown() && wentOn == 2);
}

TEST_F(NoticesTest, WhoLeavesANameFieldIsNotAskedToLeaveTheGame)
{
    const Ref<StepBack> home = CreateObject("Home")->Add<StepBack>();
    const Ref<Object> menu = Instantiate(Resources::Template("menu/ExitQuestion"));
    home->pressed.Add([&] { menu->Get<ExitGamePopup>()->Show(); });
    const Ref<InputField> field = CreateObject("Name")->Add<InputField>();
    // Press and release go through separate updates with frames between them, so that each is seen
    // as a change of its own.
    const auto pressEscape = [] {
        for (bool isDown : {true, false}) {
            Input::Get().InjectKey(Key::Escape, isDown);
            Input::Get().Update(1000, 1);
            Frames(2);
        }
    };
    // Three presses have one effect each: the first ends the typing, the second opens the question
    // and the third closes it.
    field->StartTyping();
    Frames();
    pressEscape();
    EXPECT_FALSE(field->LooksPressed());
    EXPECT_FALSE(menu->Find("Question")->IsActive());
    pressEscape();
    EXPECT_TRUE(menu->Find("Question")->IsActive());
    pressEscape();
    EXPECT_FALSE(menu->Find("Question")->IsActive()) << "pressing Escape again must close the question";
}

TEST_F(NoticesTest, AnUpdateIsAskedForAfterTheRightWeeks)
{
    Make({"a:week1", "b:week2"});
    Set(GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK, 1);
    Set(GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE, 0);
    // Lists the values of the setting for which the notice would appear. It leaves the setting at
    // 2, so the setting has to be written again afterwards.
    auto shownFor = [] {
        std::string settings;
        for (int last : {-1, 0, 1, 2}) {
            GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = last;
            if (NoticeForceUpdateController::ShouldShowForceUpdate())
                settings += std::to_string(last) + " ";
        }
        return settings;
    };
    EXPECT_EQ(shownFor(), "");
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, 0, 1);
    EXPECT_EQ(shownFor(), "0 ");
    Weeks::ins->SetWeekCompleteStatus(GameMode::StoryMode, 1, 1);
    // Week indices are 0 and 1 here, so 2 names no week; -1 is met once both weeks are finished.
    EXPECT_EQ(shownFor(), "-1 0 1 ") << "a week that doesn't exist must not count as finished";

    GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = 0;
    screen = Instantiate(Resources::Template("menu/UpdateNotice"));
    Frames(2);
    EXPECT_FALSE(screen->Find("Question")->IsActive())
        << "must not be shown without a link to the new version, because players couldn't get past it";
}

TEST_F(NoticesTest, WhoHasRatedIsNeverAskedAgain)
{
    screen = Instantiate(Resources::Template("ui/Screen"));
    Instantiate(Resources::Template("menu/RateQuestion"), screen);
    Frames(2);
    const Ref<RatePopup> popup = FindFirst<RatePopup>();
    // A fixed seed makes the count repeatable. About one call in three shows the popup, so 300
    // calls may give 70 to 130.
    SharedRandom().Seed(1);
    auto countShown = [&] {
        int shown = 0;
        for (int i = 0; i < 300; ++i) {
            popup->RandomShow();
            shown += popup->isShow();
            popup->hidePopup();
        }
        return shown;
    };
    EXPECT_NEAR(countShown(), 100, 30);
    popup->showPopup();
    EXPECT_EQ(popup->GetTransform().Shape()->anchoredPosition, Vec2());
    popup->btnYes->Click();
    EXPECT_FALSE(popup->isShow()) << "must be hidden for a moment before the second question";
    Seconds(0.3);
    EXPECT_TRUE(popup->isShow());
    popup->btnYes->Click(); // only the answer to the second question counts
    EXPECT_EQ(StoredSettings().GetInt("Rated"), 1);
    EXPECT_EQ(countShown(), 0);
}

TEST_F(NoticesTest, AForcedUpdateCoversTheLongestScreen)
{
    Screen::Fit(1080, 2520);
    const Ref<FrcUpdt> notice = CreateObject("Notice")->Add<FrcUpdt>();
    notice->SetData({});
    Frames(2);
    // Sizes are in canvas units, so they are multiplied by the scale to compare them with the 2520
    // pixels of the screen.
    const float unit = notice->Get<Canvas>()->ScaleFactor();
    EXPECT_GE(notice->GetObject().Find("Cover")->transform.Size().y * unit, 2520);
    // Leaves the tall size again, so that later tests don't run with it.
    Screen::Fit(540, 960);
}

TEST_F(NoticesTest, TheServiceIsAskedOrItsBackup)
{
    GameService service{.domain = "service.example",
                        .api_key = "k",
                        .credential = "C",
                        .credential_secret = "s",
                        .isUseBackupServer = true};
    EXPECT_EQ(service.CallbackUrl(), "https://k.LIVE.service.example/callback/k/C/s");

    TestServer server;
    service.backupServerUrl = server.Address() + "/files";
    server.SetMode(TestServer::Mode::Error);
    const Ref<FrcUpdt> asks = CreateObject("Asks")->Add<FrcUpdt>();
    asks->service = service;
    std::string answers;
    // Sends one request and runs frames until either callback has added a word, for at most 500
    // rounds of 10 milliseconds plus the frames.
    auto ask = [&] {
        const size_t before = answers.size();
        asks->GetRequest("{}", [&](std::string) { answers += "yes "; }, [&] { answers += "no "; }, "banners.json");
        for (int i = 0; i < 500 && answers.size() == before; ++i) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    };
    ask();
    asks->service.backupServerUrl = "http://127.0.0.1:1"; // nothing answers at this address
    ask();
    EXPECT_EQ(answers, "yes no ") << "an error status must count as an answer";
}

} // namespace

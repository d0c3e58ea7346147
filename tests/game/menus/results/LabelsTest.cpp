/*
 * Checks two components that write to a label: one runs a number from a start to a target, the
 * other shows a stored high score. Both suites use the same fixture, which puts the label and the
 * component on one object. The tests let frames pass, 60 to a second, and compare the text of the
 * label.
 */
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/menus/results/HighScore.h"
#include "game/menus/results/NumberRunning.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Labels : public UiTest {
protected:
    template<class T> Ref<T> Make()
    {
        // The label is added first, so that it is already there when the component joins the
        // object.
        Ref<Object> object = CreateObject("label");
        label = object->Add<Label>();
        return object->Add<T>();
    }
    TestFolder folder;
    Ref<Label> label;
};
using NumbersThatRun = Labels;
using HighScores = Labels;

} // namespace

TEST_F(NumbersThatRun, CountEvenlyAndNeverBeyondTheTarget)
{
    Ref<NumberRunning> number = Make<NumberRunning>();
    number->prefix = "COMPLETE\n";
    number->suffix = "%";
    int done = 0;
    number->startRun(0, 100, 2, [&] { ++done; });
    // 100 in 2 seconds is 50 a second, so 60 frames give 50. The run needs 120 frames: it is still
    // going after 118 and over after 121.
    Frames(60);
    EXPECT_EQ(label->Text(), "COMPLETE\n50%");
    Frames(58);
    EXPECT_EQ(done, 0);
    Frames(3);
    EXPECT_EQ(label->Text(), "COMPLETE\n100%");
    EXPECT_EQ(done, 1);
    // A finished run must leave the label alone, or this text would be overwritten.
    label->SetText("idle");
    Frames(3);
    EXPECT_EQ(label->Text(), "idle");

    number->startRun(10, 3, 1, [&] { ++done; });
    Frames(30);
    // Runs downwards by 7 a second: after half a second the number is 6.5, shown as 6.
    EXPECT_EQ(label->Text(), "COMPLETE\n6%");
    number->startRun(0, 5, 0, [&] { done += 10; });
    Frames(2);
    EXPECT_EQ(label->Text(), "COMPLETE\n5%");
    // 1 from the first run and 10 from the last. The replaced one would have made it 12.
    EXPECT_EQ(done, 11) << "a run that was replaced must not call its callback";
}

TEST_F(NumbersThatRun, ARunWithoutAWayEndsAtOnceAndOnce)
{
    Ref<NumberRunning> number = Make<NumberRunning>();
    int done = 0;
    number->startRun(0, 0, 2, [&] { ++done; });
    EXPECT_EQ(done, 1);
    Frames(3);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(label->Text(), "0");
    number->startRun(4, 4, 0, [&] { ++done; }); // the speed would be 0 / 0
    Frames(3);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(label->Text(), "4");
}

TEST_F(NumbersThatRun, ChangeTheirSpeedOnceNearTheEnd)
{
    Ref<NumberRunning> number = Make<NumberRunning>();
    number->isSlowDownAtEnd = true;
    number->startRun(0, 10, 10);
    Frames(60 * 5 + 2);
    EXPECT_EQ(label->Text(), "5");
    Frames(7);
    // After five seconds at 1 a second, the other half is covered in a few frames, so the change
    // makes the run faster.
    EXPECT_EQ(label->Text(), "10");
    number->startRun(0, 10, 10);
    Frames(60 * 9);
    EXPECT_EQ(label->Text(), "9") << "later runs must keep their speed";
    number->isDotFormat = true;
    number->startRun(0, 1234567.5, 0);
    Frames();
    EXPECT_EQ(label->Text(), "1,234,568");
}

TEST_F(HighScores, ShowOnlyWhatIsStored)
{
    Ref<HighScore> score = Make<HighScore>();
    score->SetId("song");
    Frames();
    EXPECT_FALSE(score->GetObject().IsActive());
    PlayerDataPrefs::TrySetHighScore(GameMode::FreePlay, "song", 1);
    PlayerDataPrefs::TrySetHighScore(GameMode::StoryMode, "week-1", 1234567);
    score->RefreshInfo(GameMode::FreePlay, "song");
    EXPECT_TRUE(score->GetObject().IsActive());
    EXPECT_EQ(label->Text(), "High score: 1");
    score->RefreshInfo(GameMode::StoryMode, "week-1");
    // The language is shared by all tests and is put back at the end.
    const int before = SettingController::CurrentLanguage;
    SettingController::CurrentLanguage = 8;
    score->OnUpdateTextLanguage();
    EXPECT_EQ(label->Text(), "Рекорд: 1\u00A0234\u00A0567");
    score->hasPrefix = false;
    // Nothing is stored for this mode, so the object is hidden. The language update still formats
    // the last score that was found, now without its prefix.
    score->RefreshInfo(GameMode::Food, "week-1");
    EXPECT_FALSE(score->GetObject().IsActive());
    score->OnUpdateTextLanguage();
    EXPECT_EQ(label->Text(), "1\u00A0234\u00A0567") << "a hidden label must keep its text";
    SettingController::CurrentLanguage = before;
}

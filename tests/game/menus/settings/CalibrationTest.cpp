/*
 * Opens the settings screen and tests two of its calibration parts, "Click" and "Along". Open()
 * sets up one week, shows the settings and switches on the part with the given name. The tests
 * then call the handlers behind the buttons and compare what the part shows with the delay kept by
 * SettingController. That delay is kept per output, so "" and "bluetooth" have separate values,
 * and a part works on a value of its own until Done or a save stores it.
 */
#include "game/menus/settings/SettingAdjustLatencyAudioController.h"
#include "game/menus/settings/SettingMusicDelayController.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/ui/controls/PressArea.h"
#include "tests/engine/input/PressKey.h"
#include "tests/game/menus/MenuTest.h"

using namespace engine;
using namespace rvx;
using namespace test;
using S = SettingController;

// tests/drives/calibration.drive tests the whole way: a player who taps late calibrates, and is in time afterwards.

namespace {

class CalibrationTest : public MenuTest {
protected:
    // T has to sit on the object called part itself. The settings run for two frames before the
    // part is switched on.
    template<class T> T& Open(const char* part)
    {
        Make({"a:week1"});
        screen = Instantiate(Resources::Template("ui/Screen"));
        settings = Instantiate(Resources::Template("menu/Settings"), screen)->Get<SettingScreen>();
        settings->Open();
        Frames(2);
        const Ref<Object> test = settings->GetObject().Find(part);
        test->SetActive(true);
        return *test->Get<T>();
    }

    Ref<SettingScreen> settings;
};

TEST_F(CalibrationTest, ATapShowsWhereTheNoteWas)
{
    auto& test = Open<SettingAdjustLatencyAudioController>("Click");
    // One millisecond is 0.35 units of height, with the sign turned: 35 gives -100. The result is
    // rounded to tens, and a half goes to the even ten: 1.75 is 5 ms and gives 0, but 5.25 is 15
    // ms and gives -20.
    const std::pair<float, const char*> cases[] = {{35, "-100ms"},   {-28, "80ms"},    {1.75f, "0ms"},
                                                   {5.25f, "-20ms"}, {-5.25f, "20ms"}, {0, "0ms"}};
    for (auto [height, shown] : cases) {
        test.noteTransform->transform.SetLocalPosition({0, height, 0});
        test.OnClickButtonTouchNote();
        EXPECT_EQ(test.offsetTimeTouchText->Text(), shown) << height;
    }
    EXPECT_EQ(test.currentOffsetTime, 0) << "a tap must not change the offset, because the player sets it";
}

TEST_F(CalibrationTest, TheKeyIsNamedUnlessThePlayerUsesFingers)
{
    const auto& test = Open<SettingAdjustLatencyAudioController>("Click");
    const Ref<Object> key = test.GetObject().GetInChildren<PressArea>()->keyName;
    Frames();
    EXPECT_TRUE(key->IsActive());
    Input::Get().InjectTouch(7, TouchPhase::Began, {}, 0);
    Input::Get().InjectTouch(7, TouchPhase::Ended, {}, 0);
    Frames();
    EXPECT_FALSE(key->IsActive());
    PressKey('d');
    EXPECT_TRUE(key->IsActive());
}

TEST_F(CalibrationTest, OnlyDoneStores)
{
    auto& test = Open<SettingAdjustLatencyAudioController>("Click");
    test.InCreaseOffsetTime();
    // Hiding the part without Done has to drop the step made before, so the stored delay is still
    // 0.
    test.GetObject().SetActive(false);
    EXPECT_EQ(S::GetTimeNoteDelay(""), 0);
    settings->OnSelectBluetoothDeviceSpeakerSetting();
    S::SetTimeNoteDelay(1500, "bluetooth");
    test.GetObject().SetActive(true);
    EXPECT_EQ(test.offsetTimeText->Text(), "1000ms");
    // The reset replaces the 1000 that was shown for the stored 1500. The 390 comes from the reset
    // and one step down.
    test.OnClickButtonResetOffsetTime();
    test.DecreaseOffsetTime();
    test.OnClickButtonDone();
    EXPECT_EQ(S::GetTimeNoteDelay("bluetooth"), 390);
    EXPECT_EQ(settings->txtDelayTime->Text(), "390ms");
}

TEST_F(CalibrationTest, WhatWasMeasuredForOneOutputIsNeverKeptForAnother)
{
    auto& test = Open<SettingAdjustLatencyAudioController>("Click");
    S::SetTimeNoteDelay(390, "bluetooth");
    test.InCreaseOffsetTime();
    // The step above belongs to the output "". Changing the output must replace it with the value
    // stored for the new one, or Done would write a foreign measurement over the 390.
    settings->OnSelectBluetoothDeviceSpeakerSetting(); // as when headphones are connected meanwhile
    Frames();
    EXPECT_EQ(test.offsetTimeText->Text(), "390ms");
    test.OnClickButtonDone();
    EXPECT_EQ(S::GetTimeNoteDelay("bluetooth"), 390);
}

TEST_F(CalibrationTest, WithoutItsSongTheScreenSaysSoAndCloses)
{
    auto& test = Open<SettingMusicDelayController>("Along");
    Frames(3);
    EXPECT_EQ(test.listNoteContainer->transform.LocalPosition().x, 0) << "must be where a run begins";
    test.StartChecking();
    test.HandleTouchInput();
    test.OnReplay();
    EXPECT_EQ(test.checkState, SettingMusicDelayController::Ready);
    EXPECT_FALSE(test.btnStart->IsActive());
    // The slider's -0.5 is stored as the whole number -1 and not cut to 0. TakeOverAverage() then
    // has no taps to work with and must leave that -1 alone.
    test.offsetTimeSlider->SetValue(-0.5f);
    test.SaveOffsetTime();
    test.TakeOverAverage();
    EXPECT_EQ(S::GetTimeNoteDelay(""), -1) << "the stored value must stay, because there is no average";
    test.OnClose();
    EXPECT_FALSE(test.GetObject().IsActive());
}

} // namespace

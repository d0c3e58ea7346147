/*
 * Drives tab headers, a countdown and two kinds of buttons by direct calls and compares what they
 * report. Handlers add short texts to a shared list of notes, and TakeNotes returns and empties
 * that list, so the order and the number of calls are checked together. Between the calls, Frames
 * and Seconds let the components work. The time scale is global, so the countdown test sets it
 * back to 1 at its end.
 */
#include "engine/input/Links.h"
#include "engine/object/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/ui/controls/ButtonController.h"
#include "game/ui/controls/Tabs.h"
#include "game/ui/controls/TimeCountDown.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/ui/UiTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

class ControlsTest : public UiTest {};

TEST_F(ControlsTest, OneTabOfAGroupIsSelected)
{
    Ref<Object> group = CreateObject("Tabs");
    group->Add<TabController>();
    std::vector<Ref<TabHeader>> tabs;
    for (const char* name : {"A", "B", "C"}) {
        Ref<TabHeader> tab = CreateObject(name, group)->Add<TabHeader>();
        tab->text = tab->GetObject().Add<Label>();
        tab->listObjActive = {CreateObject("Page")};
        // The handlers hold their own copy of tab, because the variable of the loop is gone when
        // they run.
        tab->onActive.Add([tab] { Notes().push_back("+" + tab->Name()); });
        tab->onInActive.Add([tab] { Notes().push_back("-" + tab->Name()); });
        tabs.push_back(tab);
    }
    Frames();
    tabs[0]->setActive(true);
    // Selecting a tab first switches off the whole group, the chosen tab included, and then
    // switches on the chosen one.
    EXPECT_EQ(TakeNotes(), "-A -B -C +A");
    tabs[1]->setActive(true);
    EXPECT_EQ(TakeNotes(), "-A -B -C +B");
    tabs[1]->setActive(true);
    // A tab that is already selected reports its selection again, but nothing is switched off
    // before that.
    EXPECT_EQ(TakeNotes(), "+B");
    EXPECT_FALSE(tabs[0]->active || tabs[0]->listObjActive[0]->IsActive());
    EXPECT_TRUE(tabs[1]->active && tabs[1]->listObjActive[0]->IsActive());
    // A tab that lost the selection has its text back in the default colour, so the highlight
    // doesn't stay on two tabs.
    EXPECT_EQ(tabs[0]->text->color, Color());
    EXPECT_EQ(tabs[1]->text->color, GameConfig::mainColor);
    // Switching a tab off directly concerns that tab alone. No other tab takes its place.
    tabs[1]->setActive(false);
    EXPECT_EQ(TakeNotes(), "-B");
}

TEST_F(ControlsTest, CountDownRunsThroughPauses)
{
    Ref<Object> object = CreateObject("Offer");
    Ref<Label> label = object->Add<Label>();
    Ref<TimeCountDown> countDown = object->Add<TimeCountDown>();
    Frames();
    // The pause begins before the start, so the countdown has to run on time that ignores the
    // scale.
    Time::SetScale(0);
    countDown->StartRun(
        3, [&](bool) { Notes().push_back("over at " + label->Text()); },
        [](int left) { Notes().push_back(std::to_string(left)); });
    EXPECT_EQ(label->Text(), "3");
    // 150 frames of 0.017 s are 2.55 s. The seconds 2 and 1 were reported, and the remaining 0.45
    // s count as 0 for GetTime, although the call for 0 is still to come.
    Frames(150, 0.017); // frames that never end exactly after a second
    EXPECT_EQ(countDown->GetTime(), 0);
    EXPECT_EQ(TakeNotes(), "2 1");
    // This makes 4.25 s in total. The last tick comes before the final call, and the label already
    // shows 0 when that call reads it.
    Frames(100, 0.017);
    EXPECT_EQ(TakeNotes(), "0 over at 0");
    countDown->isTimeFormat = true;
    // 75 s are one minute and 15 s. The calls for ticks and for the end may be left out.
    countDown->StartRun(75);
    EXPECT_EQ(label->Text(), "1m 15sec");
    countDown->Stop();
    // A stopped countdown leaves its last text in the label.
    Seconds(2);
    EXPECT_EQ(label->Text(), "1m 15sec");
    Time::SetScale(1);
}

TEST_F(ControlsTest, ButtonsActOnceAndOpenOnlyWebPages)
{
    LogLines log;
    Ref<Object> object = CreateObject("Support");
    object->Add<Button>();
    Ref<ButtonController> controller = object->Add<ButtonController>();
    controller->soundName = "";
    controller->gameConfigNameUrl = "DISCORD_URL";
    controller->onClickEvent.Add([] { Notes().push_back("click"); });
    Frames();
    controller->Click();
    EXPECT_EQ(TakeNotes(), "click");
    EXPECT_EQ(log.Take(), "Open link: " + GameConfig::DISCORD_URL + "\n");
    controller->gameConfigNameUrl = "PRACTICE_MODE_ENABLE"; // this value isn't a text
    controller->Click();
    // The second click leaves no note. The log shows that the name of the link was still looked up
    // anew.
    EXPECT_EQ(TakeNotes(), "");
    EXPECT_EQ(log.Take(), "The configuration value PRACTICE_MODE_ENABLE has the wrong type\n");
    OpenLink("file:///etc/passwd");
    EXPECT_EQ(log.Take(), "Not opened, since it is no web or mail address: file:///etc/passwd\n");
}

TEST_F(ControlsTest, BlinkingButtonsActAtTheEnd)
{
    Ref<Object> object = CreateObject("Play");
    Ref<Object> text = CreateObject("Text", object), hidden = CreateObject("Hidden", object);
    hidden->SetActive(false);
    Ref<ButtonController> controller = object->Add<ButtonController>();
    controller->isBlinking = true;
    controller->soundName = "";
    controller->onClickEvent.Add([] { Notes().push_back("play"); });
    Frames();
    controller->Click();
    EXPECT_FALSE(text->IsActive());
    // A click while the button still blinks must not lead to a second "play".
    controller->Click();
    Seconds(0.7);
    // After 0.7 s the button still blinks, and after 0.9 s it has acted.
    EXPECT_EQ(TakeNotes(), "");
    Seconds(0.2);
    EXPECT_EQ(TakeNotes(), "play");
    EXPECT_TRUE(text->IsActive());
    // Blinking has to restore what it found, so a child that was hidden before the click stays
    // hidden.
    EXPECT_FALSE(hidden->IsActive());

    // If a button is destroyed before it acts, other buttons work again.
    controller->Click();
    // The flag is shared by the buttons, so it must be cleared even if the blinking button doesn't
    // live to do it.
    EXPECT_TRUE(GameRecords::IsButtonBlinking);
    LeaveScene();
    Seconds(1);
    EXPECT_FALSE(GameRecords::IsButtonBlinking);
    EXPECT_EQ(TakeNotes(), "");
}

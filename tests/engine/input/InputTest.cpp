#include "engine/input/Input.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

/// What each frame lists: "0:Began@10" is finger 0 at x = 10.
std::string Frame(Input& input)
{
    constexpr const char* names[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
    input.Update(960, 1);
    std::string text;
    for (const Touch& touch : input.Touches())
        text += (text.empty() ? "" : " ") + std::to_string(touch.finger) + ":" + names[int(touch.phase)] + "@" +
                std::to_string(int(touch.position.x));
    return text;
}

} // namespace

TEST(Input, AFingerDoesOneThingInAFrameAndAllKeepTheirOrder)
{
    Input input;
    input.InjectTouch(7, TouchPhase::Began, {10, 0}, 0.1);
    input.InjectTouch(7, TouchPhase::Moved, {11, 0}, 0.2);
    input.InjectTouch(7, TouchPhase::Ended, {12, 0}, 0.3);
    input.InjectTouch(7, TouchPhase::Began, {20, 0}, 0.4);
    input.InjectTouch(9, TouchPhase::Began, {30, 0}, 0.4);
    EXPECT_EQ(Frame(input), "0:Began@10");
    EXPECT_EQ(Frame(input), "0:Ended@12");
    EXPECT_EQ(Frame(input), "0:Began@20 1:Began@30") << "the number is used again";
    EXPECT_EQ(input.Find(0)->time, 0.4);
    input.ReleaseAll(1);
    EXPECT_EQ(Frame(input), "0:Cancelled@20 1:Cancelled@30");
    EXPECT_EQ(Frame(input), "");
}

TEST(Input, KeysGoDownAndUpOnce)
{
    Input input;
    input.InjectKey('d', true);
    input.Update(960, 1);
    EXPECT_TRUE(input.WentDown('d') && input.IsHeld('d'));
    input.Update(960, 1);
    EXPECT_TRUE(!input.WentDown('d') && input.IsHeld('d'));
    input.InjectKey('d', false);
    input.Update(960, 1);
    EXPECT_TRUE(input.WentUp('d') && !input.IsHeld('d'));
    EXPECT_EQ(Input::KeyFromName("D"), 'd');
    EXPECT_EQ(Input::KeyFromName("Left"), Key::Left);
}

/// Interface elements made in code, and fingers that touch them.
#pragma once

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/view/Screen.h"
#include "tests/engine/object/Probe.h"

namespace test {

/// An overlay canvas over a screen of 600 x 1000 pixels, one unit each.
class ScreenTest : public WorldTest {
protected:
    /// So long what has just come takes no click, and a window that has closed keeps presses from what lay behind it.
    static constexpr int SettlingFrames = 20;

    ScreenTest()
    {
        engine::Screen::Fit(600, 1000);
        canvas = engine::CreateObject("Canvas")->Add<engine::Canvas>();
        Frames();
    }
    ~ScreenTest() override
    {
        engine::Input::Get().ReleaseAll(0);
        engine::World::Get().SwitchScene("Next", [] {});
        Frames(SettlingFrames);
    }

    /// An image; its middle lies at a place seen from its parent's middle.
    engine::Ref<engine::Image> Box(const char* name, engine::Vec2 at, engine::Vec2 size,
                                   engine::Ref<engine::Object> parent = {})
    {
        engine::Ref<engine::Object> object =
            engine::CreateObject(name, parent ? parent : engine::Ref<engine::Object>(&canvas->GetObject()));
        engine::RectShape shape;
        shape.anchoredPosition = at;
        shape.sizeDelta = size;
        object->transform.SetShape(shape);
        return object->Add<engine::Image>();
    }

    void Touch(engine::TouchPhase phase, engine::Vec2 at, int finger = 1)
    {
        engine::Input::Get().InjectTouch(finger, phase, at, 0);
        Frames();
    }
    /// With a new snapshot of the fingers for each.
    void Frames(int frames = 1)
    {
        for (int i = 0; i < frames; ++i) {
            engine::Input::Get().Update(1000, 1);
            test::Frames();
        }
    }
    /// By somebody who has seen what is there.
    void Tap(engine::Vec2 at)
    {
        Frames(SettlingFrames);
        Touch(engine::TouchPhase::Began, at);
        Touch(engine::TouchPhase::Ended, at);
    }

    engine::Ref<engine::Canvas> canvas;
};

} // namespace test

/// Creates interface elements in code, and touches them.
#pragma once

#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/view/Screen.h"
#include "tests/engine/object/Probe.h"

namespace test {

/// Provides an overlay canvas on a screen of 600 x 1000 pixels. One unit is one pixel.
class ScreenTest : public WorldTest {
protected:
    /// After this many frames, new dialogs and moved elements accept clicks, and so do elements behind a closed dialog.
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

    /// Creates an image. `at` is the place of its middle, relative to the middle of its parent.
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
    /// Runs frames, and updates the input before each of them.
    void Frames(int frames = 1)
    {
        for (int i = 0; i < frames; ++i) {
            engine::Input::Get().Update(1000, 1);
            test::Frames();
        }
    }
    /// Waits until new elements accept clicks, then taps.
    void Tap(engine::Vec2 at)
    {
        Frames(SettlingFrames);
        Touch(engine::TouchPhase::Began, at);
        Touch(engine::TouchPhase::Ended, at);
    }

    engine::Ref<engine::Canvas> canvas;
};

} // namespace test

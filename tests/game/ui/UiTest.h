/// The game's own templates on a screen of 1080 x 1920.
#pragma once

#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "tests/engine/object/Probe.h"

namespace test {

class UiTest : public WorldTest {
protected:
    UiTest()
    {
        engine::Resources::SetFolder(engine::ContentFolder());
        engine::Screen::Fit(1080, 1920);
        engine::World::Get().SetStepped(true); // scenes are loaded in time
    }
    ~UiTest() override { engine::World::Get().SetStepped(false); }
    /// What is on the screen is gone afterwards; what was kept stays.
    static void LeaveScene()
    {
        engine::World::Get().SwitchScene("Next", [] {});
        Frames();
    }
    static void Seconds(double seconds) { Frames(int(seconds * 60 + 0.5)); }
};

} // namespace test

/// Uses the game's own templates on a screen of 1080 x 1920.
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
        engine::World::Get().SetStepped(true); // frames wait until scenes are loaded
    }
    ~UiTest() override { engine::World::Get().SetStepped(false); }
    /// Changes to an empty scene. Objects that are kept when the scene changes stay.
    static void LeaveScene()
    {
        engine::World::Get().SwitchScene("Next", [] {});
        Frames();
    }
    static void Seconds(double seconds) { Frames(int(seconds * 60 + 0.5)); }
};

} // namespace test

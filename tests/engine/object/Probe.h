/// A component that records which of its hooks ran, and a fixture that starts each test in an empty scene.
#pragma once

#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <gtest/gtest.h>

namespace test {

inline std::vector<std::string>& Notes()
{
    static std::vector<std::string> notes;
    return notes;
}

inline std::string TakeNotes()
{
    std::string all;
    for (const std::string& note : std::exchange(Notes(), {}))
        all += (all.empty() ? "" : " ") + note;
    return all;
}

inline void Frames(int frames = 1, double seconds = 1 / 60.0)
{
    for (int i = 0; i < frames; ++i)
        engine::World::Get().RunFrame(seconds);
}

/// Starts each test in an empty scene, and destroys the objects that earlier tests have left, including kept ones.
class WorldTest : public testing::Test {
protected:
    WorldTest()
    {
        // Destroys old objects before the first frame, in which their tweens could call tests that have ended.
        for (bool kept : {false, true})
            for (engine::Ref<engine::Object> root : engine::World::Get().Roots(kept))
                engine::DestroyNow(root);
        engine::World::Get().SwitchScene("Test", [] {});
        Frames();
        TakeNotes();
    }
    /// Removes the callbacks of the probes, which refer to this test, and resets the screen and the touches.
    ~WorldTest() override;
};

class Probe : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }

    void Note(const std::string& what)
    {
        Notes().push_back(Name() + ":" + what);
        if (react)
            react(what);
    }

    engine::Ref<Probe> friendly;
    std::vector<engine::Ref<engine::Object>> others;
    int number = 0;
    int secret = 0;
    engine::Event<> event;
    std::function<void(const std::string&)> react;
};

} // namespace test

/*
 * Tests how scenes, templates and resources are loaded, at once or in the background, from a
 * temporary folder that the fixture fills with small files. A load is only asked for at first; it
 * takes effect while frames run, so the tests alternate FinishAllWork(), for the part on other
 * threads, with Frames(), for the part on the main thread. What happened is read from the active
 * scene, from references that become empty when their object is destroyed, and from the notes of
 * the probes.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/Workers.h"
#include "engine/scene/Resources.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

class Scenes : public WorldTest {
protected:
    Scenes()
    {
        Resources::SetFolder(folder.path);
        Write("Services.template", "Services\n    Clock\n        +Probe\n    Shop\n        +Probe\n");
        Write("scenes/Home.scene", "Home\n    +Probe\n");
        // Stage gets its Lamp from the template maps/Street, and the Panel under Hud refers to
        // that Lamp by a path that starts at another root of the scene.
        Write("scenes/Play.scene", "Stage  from=maps/Street\nHud\n    +Panel  picture=face  object=Stage/Lamp\n");
        Write("maps/Street.template", "Street\n    Lamp\n        +Probe\n");
        Write("face.png", "");
    }
    ~Scenes() override
    {
        // Services outlive a change of scene, so they are destroyed here or the next test would
        // find them.
        for (const Ref<Object>& service : World::Get().Roots(true))
            DestroyNow(service);
        // This body runs before the member folder is destroyed, so the resources have left that
        // folder by then.
        Resources::SetFolder(GetFolders().data);
    }

    // ASSERT_TRUE returns from this function alone: a failed write fails the test, but the
    // constructor goes on.
    void Write(const char* path, const char* text) { ASSERT_TRUE(WriteFile(folder / path, text)); }
    static const std::string& Active() { return World::Get().ActiveScene(); }

    TestFolder folder;
    LogLines log;
};

/// Runs frames until the operation is done, because other threads do a part of it.
void WaitFor(const Operation& operation)
{
    // The limit turns an operation that doesn't end into a failed check instead of a test that
    // hangs.
    for (int i = 0; i < 1000 && !operation.IsDone(); ++i) {
        FinishAllWork();
        Frames();
    }
}

int firstSteps = 0;
const bool registered = BeforeFirstScene([] { ++firstSteps; });

} // namespace

TEST_F(Scenes, ALoadTakesEffectAtTheEndOfTheFrame)
{
    // The counter belongs to the whole process and earlier tests may have raised it, so only the
    // difference counts.
    const int before = firstSteps;
    LoadScene("Home");
    EXPECT_EQ(Active(), "Test");
    Frames();
    EXPECT_EQ(Active(), "Home");
    EXPECT_EQ(firstSteps, before + 1);
    Ref<Object> clock = FindObject("Clock"), home = FindObject("Home");
    EXPECT_TRUE(clock && clock->IsKept() && !clock->Parent());
    EXPECT_TRUE(FindObject("Shop"));

    // Drops the notes of the first load's creation. Its objects get their "started" in the next
    // frame, which is why those notes come first below.
    TakeNotes();
    LoadScene("Home");
    Frames();
    EXPECT_FALSE(home) << "loading the current scene must create it anew";
    EXPECT_TRUE(clock) << "services must be created only once";
    EXPECT_EQ(TakeNotes(), "Clock:started Shop:started Home:started Home:disabled Home:destroyed Home:created "
                           "Home:enabled");

    LoadScene("Hoem");
    EXPECT_EQ(log.Take(), "there is no scene \"Hoem\"\n");
    Frames();
    EXPECT_EQ(Active(), "Home");
}

TEST_F(Scenes, TheOldSceneGoesOnWhileALoadIsHeld)
{
    Ref<Probe> old = CreateObject("old")->Add<Probe>();
    auto load = LoadSceneAsync("Play", false);
    EXPECT_EQ(load->Progress(), 0);
    // Waits for the progress and not with WaitFor(), because a held load stays undone even at
    // progress 1.
    for (int i = 0; i < 1000 && load->Progress() < 1; ++i) {
        FinishAllWork();
        Frames();
    }
    EXPECT_EQ(load->Progress(), 1);
    EXPECT_FALSE(load->IsDone());
    EXPECT_TRUE(old);
    EXPECT_FALSE(FindObject("Hud", true));
    EXPECT_EQ(FindFirst<Panel>(true), nullptr) << "objects that are still being built must not be found";

    load->allowActivation = true;
    Frames();
    EXPECT_TRUE(load->IsDone());
    EXPECT_FALSE(load->IsCancelled());
    EXPECT_FALSE(old);
    EXPECT_EQ(Active(), "Play");
    EXPECT_EQ(FindFirst<Panel>()->object->Path(), "Stage/Lamp");
    EXPECT_EQ(FindFirst<Panel>()->picture->path, "face");
    EXPECT_EQ(log.Take(), "");
}

TEST_F(Scenes, ANewerLoadCancelsTheOneThatIsPending)
{
    auto held = LoadSceneAsync("Play", false);
    auto ready = LoadSceneAsync("Play");
    EXPECT_TRUE(held->IsDone() && held->IsCancelled());
    FinishAllWork();
    // The workers are through with "Play" by now, yet a load that hasn't taken effect can still be
    // cancelled.
    LoadScene("Home");
    EXPECT_TRUE(ready->IsCancelled());
    Frames(3);
    EXPECT_EQ(Active(), "Home");

    auto missing = LoadSceneAsync("../Home");
    EXPECT_TRUE(missing->IsDone() && missing->IsCancelled()) << "a load that can't succeed must end at once";
}

TEST_F(Scenes, AnEndingSceneMayAskForAnotherOne)
{
    for (bool async : {false, true}) {
        Ref<Probe> old = CreateObject("old")->Add<Probe>();
        old->react = [async](const std::string& what) {
            if (what == "destroyed")
                async ? (void)LoadSceneAsync("Home") : LoadScene("Home");
        };
        auto load = LoadSceneAsync("Play");
        WaitFor(*load);
        EXPECT_TRUE(load->IsCancelled());
        // "Play" counts as cancelled as soon as another scene is asked for, but in the async case
        // "Home" may need more frames.
        for (int i = 0; i < 1000 && Active() != "Home"; ++i) {
            FinishAllWork();
            Frames();
        }
        EXPECT_TRUE(FindObject("Home"));
        EXPECT_FALSE(FindObject("Hud"));
    }
}

TEST_F(Scenes, OnTheSteppedClockALoadTakesOneFrame)
{
    World::Get().SetStepped(true);
    auto load = LoadSceneAsync("Play");
    // One frame without FinishAllWork() must be enough while the clock is stepped.
    Frames();
    World::Get().SetStepped(false);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(Active(), "Play");
}

TEST_F(Scenes, TemplatesAndResourcesComeWithoutABreak)
{
    auto street = Resources::LoadAsync<Object>("maps/Street");
    auto face = Resources::LoadAsync<Picture>("face");
    auto none = Resources::LoadAsync<Object>("maps/Moon");
    EXPECT_FALSE(street->IsDone() || face->IsDone());
    WaitFor(*street);
    WaitFor(*face);
    WaitFor(*none);
    EXPECT_EQ(street->Get()->ChildCount(), 1u);
    // Both ways of loading lead to the same shared picture, not to two equal ones.
    EXPECT_EQ(face->Get(), Resources::Load<Picture>("face"));
    EXPECT_FALSE(none->Get());
    EXPECT_EQ(street->Progress(), 1);

    auto dropped = Resources::LoadAsync<Picture>("other");
    // Setting the folder closes the old package even though the path is the same.
    Resources::SetFolder(folder.path);
    EXPECT_TRUE(dropped->IsDone()) << "a request must end if its package is closed";
}

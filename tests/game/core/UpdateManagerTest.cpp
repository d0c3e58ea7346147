/*
 * Tests the order in which an update manager visits its objects, and what becomes of that order
 * when objects join, leave or are destroyed. A visited probe writes a note; NextFrame runs frames
 * and returns the notes as one text, so one comparison covers both who was visited and when.
 */
#include "game/core/BaseObjectUpdateManager.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace test {

class ProbeManager : public rvx::BaseObjectUpdateManager<Probe> {
public:
    void Describe(Describer&);
    void OnFrame() override
    {
        ForEachObject([](Probe& probe) { probe.Note("visited"); });
    }
};
DESCRIBE(ProbeManager) {}

class UpdateManager : public WorldTest {
protected:
    Ref<Probe> Add(const char* name)
    {
        Ref<Probe> probe = CreateObject(name)->Add<Probe>();
        manager->AddObject(probe);
        return probe;
    }
    std::string NextFrame()
    {
        Frames();
        return TakeNotes();
    }
    Ref<ProbeManager> manager = CreateObject("manager")->Add<ProbeManager>();
};

TEST_F(UpdateManager, VisitsTheOldestFirstAndEachOnce)
{
    Ref<Probe> a = Add("a");
    Add("b");
    Ref<Probe> c = Add("c");
    // The manager already has a, so a second call must neither visit it twice nor move it.
    manager->AddObject(a);
    NextFrame();
    EXPECT_EQ(NextFrame(), "a:visited b:visited c:visited");
    manager->RemoveObject(a);
    manager->RemoveObject(a);
    // Coming back puts a at the end, so b is first from now on.
    manager->AddObject(a);
    DestroyNow(&c->GetObject());
    TakeNotes();
    EXPECT_EQ(NextFrame(), "b:visited a:visited");
}

TEST_F(UpdateManager, NobodyIsLeftOutWhenOthersGoMeanwhile)
{
    Ref<Probe> a = Add("a"), b = Add("b");
    Add("c");
    NextFrame();
    a->react = [&](const std::string&) { manager->RemoveObject(a); };
    // Having left and come back during its own visit, b must not be visited again in this frame,
    // and comes after c in the next.
    b->react = [&](const std::string&) {
        manager->RemoveObject(b);
        manager->AddObject(b);
    };
    EXPECT_EQ(NextFrame(), "a:visited b:visited c:visited");
    EXPECT_EQ(NextFrame(), "c:visited b:visited");
    a->react = b->react = {}; // the probes outlive this test, but the references don't
}

} // namespace test

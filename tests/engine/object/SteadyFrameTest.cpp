/*
 * Checks that a busy scene stops allocating memory once it has warmed up. 64 components raise
 * events, start nested routines and switch a pooled child, while AllocationCount() is compared
 * across 1000 frames. The counters prove that the work really took place.
 */
#include "engine/object/Routine.h"
#include "engine/object/Time.h"
#include "tests/Allocations.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;

namespace {

/// Does in each frame what a play does: waits in routines, raises events, switches pooled objects on and off.
class Busy : public Component {
public:
    void Describe(Describer&);
    void OnStarted() override
    {
        hit.Add(this, [this] { ++hits; });
        Start(this, Beat());
    }
    void OnFrame() override
    {
        // A flash begun in frame 3 ends at the end of frame 4, before the next begins in frame 6.
        if (Time::FrameCount() % 3 == 0)
            Start(this, Flash());
        GetTransform().SetLocalPosition({float(hits), 0});
        hit.Raise();
        found += FindFirst<Busy>() == this;
    }
    void OnLateFrame() override { height = GetTransform().Position().y; }

    Routine Beat()
    {
        for (;;) {
            co_await Pause();
            ++beats;
        }
    }
    Routine Pause() { co_await Seconds(0.05f); }
    Routine Flash()
    {
        pooled->SetActive(true);
        co_await NextFrame();
        co_await EndOfFrame();
        pooled->SetActive(false);
    }

    Event<> hit;
    Ref<Object> pooled;
    int hits = 0, beats = 0, found = 0;
    float height = 0;
};
DESCRIBE(Busy) { FIELDS(pooled) }

class SteadyFrame : public WorldTest {};

} // namespace

TEST_F(SteadyFrame, AllocatesNothing)
{
    std::vector<Ref<Busy>> all;
    for (int i = 0; i < 64; ++i) {
        Ref<Busy> busy = CreateObject("busy")->Add<Busy>();
        busy->pooled = CreateObject("pooled", &busy->GetObject());
        busy->pooled->SetActive(false);
        all.push_back(busy);
    }
    Frames(11, 1.0); // frees the objects that earlier tests destroyed, which takes ten seconds
    // Lets reused memory grow to its final size before counting starts.
    Frames(60);
    size_t before = AllocationCount();
    Frames(1000);
    EXPECT_EQ(AllocationCount() - before, 0u);
    // A pause of 0.05 seconds takes three or four frames of 1/60 second. Even with four, 1000
    // frames give 250 beats, and the frames before them add more.
    EXPECT_GT(all[0]->beats, 250);
    EXPECT_GT(all[0]->hits, 1000);
}

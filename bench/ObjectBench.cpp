/*
 * Measures the basic costs of the object system: calling frame hooks, resuming or skipping waiting
 * routines, copying a tree of objects and finding a component. Two small components serve as the
 * load, one with a frame hook and one with data only. Each benchmark first calls StartScene, which
 * also runs a frame long enough to free the objects of the one before.
 */
#include "engine/object/Describe.h"
#include "engine/object/Routines.h"
#include "engine/object/World.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace bench {

// The hook does almost nothing, so the time of a frame is mainly that of calling it. The target
// gives copies a reference to deal with.
class Mover : public Component {
public:
    void Describe(Describer&);
    void OnFrame() override { sum += speed; }
    float speed = 1, sum = 0;
    Ref<Object> target;
};
DESCRIBE(Mover) { FIELDS(speed, target) }

class Still : public Component {
public:
    void Describe(Describer&);
    int number = 0;
    // Too long for the space inside a std::string in the common libraries, so a copy must allocate
    // memory.
    std::string text = "some text that is longer than a word";
};
DESCRIBE(Still) { FIELDS(number, text) }

namespace {

Routine WaitLong() { co_await Seconds(1e9f); }
// Keeps only the pointer, so the flag must live as long as the routine waits.
Routine WaitFor(bool* ready)
{
    co_await Until([ready] { return *ready; });
}

void StartScene()
{
    World::Get().SwitchScene("Bench", [] {});
    World::Get().RunFrame(0.01);
    // Destroyed objects stay readable for ten seconds. Then their memory is free again.
    World::Get().RunFrame(11);
    World::Get().RunFrame(0.01);
}

void TenThousandFrameHooks(benchmark::State& state)
{
    StartScene();
    for (int i = 0; i < 10'000; ++i)
        CreateObject("mover")->Add<Mover>();
    // Work that is due only in the first frame of new components falls outside the measurement.
    World::Get().RunFrame(0.001);
    for (auto _ : state)
        World::Get().RunFrame(0.0001);
}
BENCHMARK(TenThousandFrameHooks)->Unit(benchmark::kMicrosecond);

void TenThousandWaitingRoutines(benchmark::State& state)
{
    StartScene();
    // Static because the routines still wait when this function returns. It stays false, so the
    // condition is never met.
    static bool ready = false;
    Ref<Object> host = CreateObject("host");
    for (int i = 0; i < 10'000; ++i)
        Start(host, state.range(0) ? WaitFor(&ready) : WaitLong());
    for (auto _ : state)
        World::Get().RunFrame(0.0001);
}
BENCHMARK(TenThousandWaitingRoutines)->Arg(0)->Arg(1)->ArgName("condition")->Unit(benchmark::kMicrosecond);

/// Copies a template of 50 objects, most of which have two components. Destroying the copy isn't measured.
void CopyTemplate(benchmark::State& state)
{
    StartScene();
    Ref<Object> tree = World::Get().CreateDetached("tree");
    for (int i = 0; i < 49; ++i) {
        // Parts 0, 7, 14 and so on hang on the root, and the six after each hang on it: parts 8 to
        // 13 belong to child 1. That gives 7 + 42 parts, 50 objects with the root.
        Ref<Object> part = World::Get().CreateDetached("part", i % 7 ? tree->Child(i / 7) : tree);
        part->Add<Mover>()->target = tree;
        part->Add<Still>();
    }
    int copies = 0;
    for (auto _ : state) {
        Ref<Object> copy = Instantiate(tree);
        benchmark::DoNotOptimize(copy);
        state.PauseTiming();
        DestroyNow(copy);
        // Frees the memory of destroyed copies after every hundred, 5,000 objects, while the timer
        // is paused. Otherwise they would pile up during the measurement.
        if (++copies % 100 == 0)
            World::Get().RunFrame(11);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMicrosecond);

void FindFirstOfMany(benchmark::State& state)
{
    StartScene();
    for (int i = 0; i < 100; ++i)
        CreateObject("mover")->Add<Mover>();
    for (auto _ : state)
        benchmark::DoNotOptimize(FindFirst<Mover>());
}
BENCHMARK(FindFirstOfMany);

} // namespace

} // namespace bench

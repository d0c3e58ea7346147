#include "engine/motion/TransformTweens.h"
#include "engine/motion/Tweens.h"
#include "engine/object/World.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

void StartScene()
{
    World::Get().SwitchScene("Bench", [] {});
    World::Get().RunFrame(0.01);
    World::Get().RunFrame(0.01);
}

/// A thousand running at once, in one frame.
void ThousandTweens(benchmark::State& state)
{
    StartScene();
    for (int i = 0; i < 250; ++i) {
        Ref<Object> object = CreateObject("moving");
        Move(object, {100, 50}, 1e6f);
        Scale(object, 2, 1e6f).Ease(Ease::InOutSine);
        RotateWorld(object, {0, 0, 360}, 1e6f).Loops(-1);
        Change(object, 0.0f, 1, 1e6f, [object](float value) { object->transform.SetLocalPosition({value, 0}); });
    }
    World::Get().RunFrame(0.01);
    for (auto _ : state)
        Tweens::Get().RunFrame();
}
BENCHMARK(ThousandTweens)->Unit(benchmark::kMicrosecond);

void StartAndEndTween(benchmark::State& state)
{
    StartScene();
    Ref<Object> object = CreateObject("moving");
    for (auto _ : state) {
        Move(object, {100, 50}, 0.5f).OnComplete([object] { object->SetActive(false); }).Kill();
        Tweens::Get().RunFrame();
    }
}
BENCHMARK(StartAndEndTween);

} // namespace

/*
 * Measures the two ways in which objects are moved: tweens, and an animator that plays a clip.
 * Each benchmark starts with an empty scene, so that objects of the one before don't add to its
 * work. The measured loops call the tweens or the animator directly instead of running whole
 * frames of the world, which keeps other work out of the times.
 */
#include "engine/motion/Animator.h"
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

/// Measures one frame of a thousand running tweens.
void ThousandTweens(benchmark::State& state)
{
    StartScene();
    // 250 objects with four tweens each make a thousand. At a duration of a million seconds, none
    // comes near its end during the measurement.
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
        // The tween is killed right after its creation, long before its half second is over. Each
        // run thus covers a whole short life, including the setting of a callback.
        Move(object, {100, 50}, 0.5f).OnComplete([object] { object->SetActive(false); }).Kill();
        Tweens::Get().RunFrame();
    }
}
BENCHMARK(StartAndEndTween);

/// Animates one singer: 15 parts, each rotated, moved and stretched, while one state is blended into another.
void SingerInMovement(benchmark::State& state)
{
    StartScene();
    Ref<Object> figure = CreateObject("figure"), parent = figure;
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 1;
    clip->loop = true;
    std::string path;
    for (int i = 0; i < 15; ++i) {
        std::string name = "part" + std::to_string(i);
        // Every fourth part hangs on the figure, and the next three form a chain below it. The
        // path follows the tree: part 6 is part4/part5/part6, and part 8 starts again at the
        // figure.
        parent = CreateObject(name, i % 4 ? parent : figure);
        path = i % 4 ? path + "/" + name : name;
        for (const char* property : {".turn", ".move", ".stretch"}) {
            std::vector<AnimationKey> keys;
            // Five keys at 0, 0.25, 0.5, 0.75 and 1 alternate between 0 and 1 in the third number.
            // The last equals the first, so the loop has no jump.
            for (int key = 0; key < 5; ++key)
                keys.push_back({key * 0.25f, {{1, 1, float(key % 2)}, nullptr, ""}});
            clip->tracks.push_back({AnimatedTarget::Parse(path + property), keys});
        }
    }
    auto controller = std::make_shared<AnimatorController>();
    // The layer has a single state, so the transition leads from it back to itself. This makes
    // blending recur without a second clip.
    AnimatorTransition again{0, {}, 0.5f, 0.4f};
    controller->layers.push_back({"Body", {{"Sing", clip, 1, "", {again}}}, {}});
    Ref<Animator> animator = figure->Add<Animator>();
    animator->controller = controller;
    for (auto _ : state)
        animator->Update(1 / 60.0f);
}
BENCHMARK(SingerInMovement)->Unit(benchmark::kMicrosecond);

} // namespace

#include "bench/PlayPicture.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <sys/resource.h>

using namespace engine;

namespace {

constexpr int Width = 540, Height = 960;

const char* const Notes[] = {"play/note/left", "play/note/down", "play/note/up", "play/note/right",
                             "play/tap/left",  "play/tap/down",  "play/tap/up",  "play/tap/right"};

/// Adds sprites all over the screen. Each is rotated, and has another drawing order than its neighbour.
void Scatter(DrawList& list, int count, float time)
{
    for (int i = 0; i < count; ++i) {
        const float x = float(i * 37 % Width), y = float(i * 91 % Height), angle = time + float(i);
        const float c = std::cos(angle) * 30, s = std::sin(angle) * 30;
        list.Add({.key = {i * 7919 % 1000, float(i % 3), uint32_t(i)}}, *Atlas::Shared().Find(Notes[i % 8]),
                 {c, s, -s, c, x, y});
    }
}

void SortAndWriteSprites(benchmark::State& state)
{
    std::vector<SpriteRef> sprites;
    for (const char* name : Notes)
        sprites.push_back(Atlas::Shared().Find(name));
    DrawList list;
    std::vector<uint32_t> indices;
    float time = 0;
    for (auto _ : state) {
        list.Clear();
        time += 0.016f;
        for (int i = 0; i < 10000; ++i) {
            const float x = float(i * 37 % Width) + time, y = float(i * 91 % Height);
            list.Add({.key = {i * 7919 % 1000, float(i % 3), uint32_t(i)}}, *sprites[size_t(i % 8)],
                     {30, 0, 0, 30, x, y});
        }
        list.WriteIndices(indices);
        benchmark::DoNotOptimize(indices.data());
    }
}
BENCHMARK(SortAndWriteSprites)->Unit(benchmark::kMillisecond);

struct Screen {
    explicit Screen(int width = Width, int height = Height)
        : window(std::move(*Window::Open({.width = width, .height = height, .offscreen = true}))), renderer(*window)
    {}

    std::unique_ptr<Window> window;
    Renderer renderer;
};

/// Counts page faults, which occur when new memory is used for the first time. The system must clear this memory, which
/// takes longer than the work on it. On a busy machine, the measured times vary too much to show this.
struct PageFaults {
    benchmark::State& state;
    long before = Count();

    explicit PageFaults(benchmark::State& state) : state(state) {}
    ~PageFaults()
    {
        state.counters["faults"] = benchmark::Counter(double(Count() - before), benchmark::Counter::kAvgIterations);
    }
    static long Count()
    {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_minflt;
    }
};

/// Fills the screen several times. The first argument is the number of opaque layers at the back, the second the number
/// of blended layers over them.
void FillScreens(benchmark::State& state)
{
    Screen screen;
    DrawList list;
    auto solid = MakeSprite(std::make_shared<Texture>(Bitmap(720, 1280, {200, 100, 50})));
    auto glass = MakeSprite(std::make_shared<Texture>(Bitmap(720, 1280, {200, 100, 50, 128})));
    const_cast<Sprite&>(*solid).opaque = true;
    for (int i = 0; i < state.range(0); ++i)
        list.AddStretched({}, *solid, {}, {0, 0, Width, Height});
    for (int i = 0; i < state.range(1); ++i)
        list.AddStretched({}, *glass, {}, {0, 0, Width, Height});
    auto draw = [&] {
        screen.renderer.BeginFrame();
        screen.renderer.Draw(View::Pixels(Width, Height), list);
        glFinish();
    };
    draw();
    for (auto _ : state)
        draw();
}
BENCHMARK(FillScreens)
    ->Args({0, 0})
    ->Args({1, 0})
    ->Args({2, 0})
    ->Args({0, 1})
    ->Args({0, 4})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

void DrawSprites(benchmark::State& state)
{
    Screen screen;
    DrawList list;
    float time = 0;
    const PageFaults faults(state);
    for (auto _ : state) {
        list.Clear();
        Scatter(list, int(state.range(0)), time += 0.016f);
        screen.renderer.BeginFrame();
        screen.renderer.Draw(View::Pixels(Width, Height), list);
        glFinish();
    }
    state.counters["calls"] = screen.renderer.Statistics().drawCalls;
}
BENCHMARK(DrawSprites)->Arg(200)->Arg(10000)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Uploads a picture that code changes in every frame.
void UploadTexture(benchmark::State& state)
{
    Screen screen;
    Texture texture(Bitmap(1024, 1024, {200, 100, 50, uint8_t(state.range(0))}));
    const PageFaults faults(state);
    for (auto _ : state) {
        texture.Change().At(5, 5).r++;
        benchmark::DoNotOptimize(texture.Use());
        glFinish();
    }
}
BENCHMARK(UploadTexture)->Arg(255)->Arg(128)->Unit(benchmark::kMillisecond);

/// Shows a new frame of a film or a web page, whose pixels a worker thread has prepared.
void ShowMovingPicture(benchmark::State& state)
{
    Screen screen;
    const auto texture = Texture::Moving(720, 1280);
    std::vector<uint32_t> frame;
    const PageFaults faults(state);
    for (auto _ : state) {
        frame.resize(720 * 1280);
        frame[5]++;
        texture->ShowNext(frame);
        benchmark::DoNotOptimize(texture->Use());
        glFinish();
    }
}
BENCHMARK(ShowMovingPicture)->Unit(benchmark::kMillisecond);

/// Measures what many quads cost before any pixel is drawn: all of them are outside the screen.
void SendQuads(benchmark::State& state)
{
    Screen screen;
    DrawList list;
    Scatter(list, int(state.range(0)), 0);
    const PageFaults faults(state);
    for (auto _ : state) {
        screen.renderer.BeginFrame();
        screen.renderer.Draw({{2.0f / Width, 0, 0, 2.0f / Height, 5, 5}}, list);
        glFinish();
    }
}
BENCHMARK(SendQuads)->Arg(200)->Arg(10000)->Unit(benchmark::kMillisecond);

/// Draws a picture like that of a play. The goal is 14 ms on 8 cores. If the environment variable PICTURE names a PNG
/// file, writes the last frame to it.
void DrawPlay(benchmark::State& state)
{
    Screen screen(int(state.range(0)), int(state.range(0)) * 16 / 9);
    const Vec2 size{float(screen.window->Width()), float(screen.window->Height())};
    DrawList world, display;
    float time = 0;
    auto draw = [&] {
        time += 1 / 60.0f;
        world.Clear();
        display.Clear();
        AddPlay(world, time);
        AddDisplay(display, size, time);
        screen.renderer.BeginFrame();
        screen.renderer.Draw(View::Camera({0, 0}, 5, size.x / size.y), world);
        screen.renderer.Draw(View::Pixels(size.x, size.y), display);
        glFinish();
    };
    draw();
    for (auto _ : state)
        draw();
    state.counters["calls"] = screen.renderer.Statistics().drawCalls;
    if (const char* file = std::getenv("PICTURE"))
        (void)bool(screen.renderer.Read().WritePng(file));
}
BENCHMARK(DrawPlay)->Arg(540)->Arg(1440)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

} // namespace

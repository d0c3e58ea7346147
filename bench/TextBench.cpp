#include "engine/text/TextLayout.h"

#include <benchmark/benchmark.h>

using namespace engine;

/// Lays out 100 labels, a full display, each with a new number in every frame. Goal: less than 1 ms.
static void HundredChangingLabels(benchmark::State& state)
{
    std::vector<TextLayout> labels(100);
    for (TextLayout& label : labels)
        label.SetStyle({.font = &FindFont("Title"), .size = 36, .outline = 3});
    char text[64];
    int number = 0;
    for (auto _ : state)
        for (TextLayout& label : labels) {
            snprintf(text, sizeof text, "Score: <color=#FFCC33>%d</color>", 100000 + number++ % 800000);
            label.SetText(text);
            benchmark::DoNotOptimize(label.Place({0, 0, 400, 60}, 1).data());
        }
}
BENCHMARK(HundredChangingLabels)->Unit(benchmark::kMicrosecond);

static void HundredUnchangedLabels(benchmark::State& state)
{
    std::vector<TextLayout> labels(100);
    for (auto _ : state)
        for (TextLayout& label : labels) {
            label.SetText("Tap in time and keep the combo alive");
            benchmark::DoNotOptimize(label.Place({0, 0, 400, 60}, 1).data());
        }
}
BENCHMARK(HundredUnchangedLabels)->Unit(benchmark::kMicrosecond);

/// Lays out a paragraph in a size in which its letters weren't drawn before.
static void NewGlyphs(benchmark::State& state)
{
    GlyphPages pages;
    TextLayout label(pages);
    label.SetText("曲を選んで、リズムに合わせてタップ。Pick a song and tap in time.");
    int size = 0;
    for (auto _ : state) {
        if (pages.Count() > GlyphPages::UsualPages)
            pages = {};
        benchmark::DoNotOptimize(label.Place({0, 0, 800, 200}, float(20 + size++ % 40) / 32).data());
    }
}
BENCHMARK(NewGlyphs)->Unit(benchmark::kMicrosecond);

/*
 * Measures three steps of loading separately: parsing notation, building objects from it, and
 * opening an archive. The first two share the text made by TextOfRows, so the difference between
 * their times shows roughly what building adds to parsing. The archive is written to a temporary
 * place before its loop and deleted afterwards.
 */
#include "engine/base/Files.h"
#include "engine/object/World.h"
#include "engine/scene/Archive.h"
#include "engine/scene/TreeBuilder.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

using namespace engine;

namespace {

// Each row adds two elements, a Row and the Text inside it, below one Screen. So 20 rows give 1 +
// 2 * 20 = 41 elements.
std::string TextOfRows(int rows)
{
    std::string text = "Screen  size=[1080 1920]\n    +Canvas\n";
    for (int i = 0; i < rows; ++i)
        text += "    Row  at=[0 " + std::to_string(i * 40) +
                "]  size=[900 36]  anchors=top-wide\n"
                "        +Button  click=[Object.SetActive(no)]\n"
                "        Text  anchors=fill  margin=[8 0 8 0]\n"
                "            +Label  text=\"row of the list\"  size=30  color=#ff8000  # like any other\n";
    return text;
}

void ReadText(benchmark::State& state)
{
    std::string text = TextOfRows(20);
    for (auto _ : state) {
        Problems problems("bench");
        benchmark::DoNotOptimize(ReadNotation(text, problems));
    }
}
BENCHMARK(ReadText)->Unit(benchmark::kMicrosecond);

/// Reads the text of 41 elements and creates their objects, ready to enter the scene.
void TextToObjects(benchmark::State& state)
{
    Package package("bench", FilesBelow("/nowhere"), Package::Trust::Ours);
    std::string text = TextOfRows(20);
    int loads = 0;
    for (auto _ : state) {
        Problems problems("bench");
        Node file = ReadNotation(text, problems);
        TreeBuilder tree(package, file, problems);
        tree.Run();
        // Logging and the frame after every hundredth load stay out of the measured time.
        state.PauseTiming();
        problems.Log();
        if (++loads % 100 == 0)
            World::Get().RunFrame(11);
        state.ResumeTiming();
    }
}
BENCHMARK(TextToObjects)->Unit(benchmark::kMicrosecond);

/// Opens the bundle of a song of 10 MB. Most of it is sound, which can't be compressed.
void OpenBundle(benchmark::State& state)
{
    const std::string folder = "/tmp/rvx-bench-bundle", file = folder + ".bundle";
    std::string noise(1 << 20, 0);
    // A formula instead of random numbers, so that each run packs the same bytes.
    for (size_t i = 0; i < noise.size(); ++i)
        noise[i] = char(i * i >> 7);
    for (int i = 0; i < 10; ++i)
        (void)WriteFile(fmt::format("{}/{}.{}", folder, i, i < 7 ? "ogg" : "txt"), noise);
    Outcome written = WriteArchive(folder, "bench", file);
    // After this call the loop below runs no iterations, but the deletions still happen.
    if (!written)
        state.SkipWithError(written.Message().c_str());
    for (auto _ : state)
        benchmark::DoNotOptimize(OpenArchive(file));
    (void)DeleteFolder(folder);
    (void)DeleteFile(file);
}
BENCHMARK(OpenBundle)->Unit(benchmark::kMillisecond);

} // namespace

// Fuzzes beatmaps: reads their text and converts it to a chart.
#include "tools/beatmaps/BeatmapChartConverter.h"

#include <fstream>
#include <unistd.h>

using namespace rvx::beatmaps;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const std::string path = "/dev/shm/rvx-fuzz-" + std::to_string(getpid()) + ".osu";
    static const BeatmapFolderScanner scanner = [] {
        BeatmapFolderScanner empty;
        empty.InitSampleSets();
        return empty;
    }();
    std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(data), std::streamsize(size));
    try {
        BeatmapChartConverter converter(path, "");
        SamplesByTime samples;
        (void)converter.MakeChart("fuzz", {}, scanner, samples);
        (void)converter.beatmap->Describe();
    } catch (const std::exception&) {
        // The beatmap was refused with an error message
    }
    return 0;
}

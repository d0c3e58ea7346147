/// Packs a folder of templates, data assets, art and audio into a bundle. Usage: bundle NAME FOLDER FILE
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/Bundles.h"
#include "game/chart/ChartReader.h"
#include "game/chart/CutMusic.h"
#include "game/play/events/DataEventHandler.h"
#include "game/stage/MapData.h"
#include "tools/bundle/Drawings.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <stdlib.h>

namespace fs = std::filesystem;
using namespace engine;

namespace {

struct TemporaryFolder {
    std::string path = "/tmp/rvx-bundle-XXXXXX";
    TemporaryFolder()
    {
        if (!mkdtemp(path.data()))
            throw std::runtime_error("can't write to /tmp");
    }
    ~TemporaryFolder() { (void)DeleteFolder(path); }
};

/// Copies the folder to `output` as it will be packed: renders the drawings, and copies all other files.
void Prepare(const std::string& folder, const std::string& output)
{
    for (const std::string& name : FilesBelow(folder)->List()) {
        const fs::path from = fs::path(folder) / name, to = fs::path(output) / name;
        if (from.extension() == ".svg") {
            try {
                RenderDrawing(folder, from, output);
            } catch (const std::exception& error) {
                throw std::runtime_error(name + ": " + error.what());
            }
        } else {
            fs::create_directories(to.parent_path());
            fs::copy_file(from, to);
        }
    }
    fs::remove_all(fs::path(output) / ".rendered");
}

template<class Chart>
void LogChartProblems(const TextAsset& file, const Result<Chart>& chart, const AudioClipRef& music)
{
    const auto isNote = [](const rvx::BoxBaseData& note) { return note.note_id >= 0; };
    if (!chart)
        LogError("The chart {}: {}", file.name, chart.Message());
    else if (std::ranges::none_of(chart->notes, isNote))
        LogError("The chart {} has no notes", file.name);
    else if (music && rvx::IsMusicCut(chart->notes, float(music->Length())))
        LogError("The chart {} has many notes after the end of {}, which is {:.1f} s long", file.name, music->Name(),
                 music->Length());
}

/// Reads the notes and events of a stage, because the game only reads them when the stage is played. Event files log
/// their errors themselves.
void ReadSong(const Object& stage)
{
    if (const Ref<rvx::MapData> map = stage.Get<rvx::MapData>())
        for (const std::shared_ptr<TextAsset>& file : map->noteDatas) {
            if (!file)
                continue; // loading the stage has logged an error
            if (rvx::IsSectionChart(file->text))
                LogChartProblems(*file, rvx::ReadSectionChart(file->text), map->musicInst);
            else
                LogChartProblems(*file, rvx::ReadTrackChart(file->text), map->musicInst);
        }
    if (const Ref<rvx::DataEventHandler> events = stage.Get<rvx::DataEventHandler>())
        events->ReadFiles();
}

/// Loads everything as the game would, which logs each error with its place. Returns the number of errors and warnings.
int CountProblems(const std::string& file)
{
    int problems = 0;
    SetLogListener([&](LogLevel level, std::string_view) { problems += level != LogLevel::Info; });
    Result<BundleRef> opened = Bundles::Open(file);
    if (!opened)
        throw std::runtime_error(opened.Message());
    std::shared_ptr<Package> bundle = opened->lock();
    for (const std::string& name : Bundles::Names(*bundle)) {
        const std::string path = name.substr(0, name.rfind('.'));
        if (name.ends_with(".template")) {
            if (const Ref<Object> made = bundle->Template(path))
                ReadSong(*made);
        } else if (name.ends_with(".asset")) {
            (void)bundle->Load<Asset>(path);
        }
    }
    SetLogListener({});
    return problems;
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 4) {
        std::fprintf(stderr, "usage: bundle NAME FOLDER FILE\n");
        return 2;
    }
    const std::string name = arguments[1], folder = arguments[2], file = fs::absolute(arguments[3]).string();
    if (!FolderExists(folder))
        throw std::runtime_error("there is no folder " + folder);
    TemporaryFolder prepared;
    fs::create_directories(prepared.path + "/.rendered");
    Prepare(folder, prepared.path);
    if (Outcome written = WriteArchive(prepared.path, name, file); !written)
        throw std::runtime_error(written.Message());
    if (int problems = CountProblems(file)) {
        (void)DeleteFile(file);
        throw std::runtime_error(std::to_string(problems) + " errors or warnings: no bundle was made");
    }
    std::printf("%s: %lld bytes\n", file.c_str(), static_cast<long long>(*FileLength(file)));
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "bundle: %s\n", error.what());
    return 1;
}

#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/graphics/Bitmap.h"
#include "engine/object/World.h"
#include "engine/scene/Bundles.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScrollView.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/menus/home/ModeSelectController.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <fstream>
#include <thread>

using namespace engine;
using namespace rvx;

namespace {

// The folders are asked for on the first call only. Later calls return the same string.
const std::string& Folder()
{
    static const std::string folder = GetFolders().cache + "/bench";
    return folder;
}

/// Writes a bundle as large as that of a song with much music: ten megabytes that can't be compressed. Returns its
/// path.
const std::string& LargeBundle()
{
    // Built once per process, on first use. FramesWhileDownloading calls this inside its first
    // download, before the measured loop begins, so writing the files isn't counted there either.
    static const std::string path = [] {
        Random random;
        // 5 << 20 is 5 MB. The same random bytes are written under two names, which makes ten.
        std::string sound(5 << 20, ' ');
        for (char& byte : sound)
            byte = char(random.Int(0, 256));
        (void)WriteFile(Folder() + "/large/song_Inst.ogg", sound);
        (void)WriteFile(Folder() + "/large/song_Voices.ogg", sound);
        (void)WriteArchive(Folder() + "/large", "large", Folder() + "/large.bundle");
        return Folder() + "/large.bundle";
    }();
    return path;
}

/// Opens a bundle, which checks the whole file. During a download, the game does this on another thread.
void OpenLargeBundle(benchmark::State& state)
{
    // Fetched before the loop, so that creating the bundle isn't part of the time.
    const std::string& path = LargeBundle();
    for (auto _ : state)
        if (!OpenArchive(path))
            state.SkipWithError("the bundle is damaged");
}
BENCHMARK(OpenLargeBundle)->Unit(benchmark::kMillisecond);

/// Measures frames in real time while bundles are downloaded one after the other. The counter longest_ms is the longest
/// frame, which a player would notice most.
void FramesWhileDownloading(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    World& world = World::Get();
    // The downloads go on beside the frames, so the clock must be the real one here.
    world.SetStepped(false);
    // Creates the routine for one download. The bundle counts as usable only if it can be opened,
    // so a check of the whole file belongs to the work.
    auto download = [] {
        return CachedFileDownloader::Instance().DownloadOrLoadCached(
            {.fileUrl = "file://" + LargeBundle(),
             .absoluteLocalFilePath = GetFolders().persistent + "/bench/large",
             .isFileNeeded = true,
             .isUsable = [](const std::string& file) -> Outcome {
                 return OpenArchive(file) ? Outcome(Done{}) : Error{"damaged"};
             }});
    };
    double longest = 0;
    Routine current = download();
    int arrived = 0;
    for (auto _ : state) {
        const Clock::time_point begin = Clock::now();
        world.RunFrame(1 / 60.0);
        // Step returns false when the routine has ended. The next download then begins at once, so
        // that one is under way in every frame.
        if (!current.Step()) {
            current = download();
            ++arrived;
        }
        // Taken before the pause below, so the sleep doesn't count as part of the longest frame.
        longest = std::max(longest, std::chrono::duration<double, std::milli>(Clock::now() - begin).count());
        state.PauseTiming();
        // Leaves time between frames for other threads, as in a game that waits for the next
        // picture.
        std::this_thread::sleep_for(std::chrono::milliseconds(4));
        state.ResumeTiming();
    }
    state.counters["longest_ms"] = longest;
    state.counters["arrived"] = arrived;
    world.SetStepped(true);
}
BENCHMARK(FramesWhileDownloading)->Iterations(1000)->Unit(benchmark::kMicrosecond);

double ResidentMegabytes()
{
    size_t all = 0, resident = 0;
    // The first two numbers in statm are the total and the resident size, both in pages. With 4096
    // bytes a page, 25,600 resident pages are 100 MB.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident) * 4096 / (1 << 20);
}

std::shared_ptr<SongData> MakeSongs(int count)
{
    // The songs share 40 picture files, so that 5,000 songs don't need 5,000 files: song 43 shows
    // picture3.png.
    constexpr int Pictures = 40;
    for (int i = 0; i < Pictures; ++i)
        (void)Bitmap(500, 112).WritePng(Folder() + "/picture" + std::to_string(i) + ".png");
    auto data = std::make_shared<SongData>();
    for (int i = 0; i < count; ++i) {
        auto song = std::make_shared<Song>();
        song->id = song->weekId = "song-" + std::to_string(i);
        song->songName = "Song " + std::to_string(i);
        song->gameType = SongGameType::RVX;
        song->backgroundAssetUrl = "file://" + Folder() + "/picture" + std::to_string(i % Pictures) + ".png";
        data->listSong.push_back(std::move(song));
    }
    return data;
}

/// Measures one frame while the list of songs is scrolled down. Each row loads its picture.
void ScrollSongs(benchmark::State& state)
{
    Resources::SetFolder(ContentFolder());
    World& world = World::Get();
    world.SetStepped(true);
    // The catalog is reached through a static pointer. The controller is created only if an
    // earlier benchmark hasn't left one.
    if (!SongCatalog::ins)
        CreateObject("LevelController")->Add<LevelController>();
    const AssetRef<SongData> before = SongCatalog::ins->songData;
    SongCatalog::ins->PrepareListSong(MakeSongs(int(state.range(0))));
    LoadScene("ModeSelect5");
    for (int i = 0; i < 10; ++i)
        world.RunFrame(1 / 60.0);
    ModeSelectController::ins->OnClickFreePlay();
    // Two seconds of frames let the list open before it is looked up below.
    for (int i = 0; i < 120; ++i)
        world.RunFrame(1 / 60.0);

    List& list = *FindFirst<ListSongController>()->scroller;
    const float end = list.View()->Hidden().y;
    float position = 0;
    auto scroll = [&] {
        // Goes down by 70 per frame and back to the top after passing the end. With an end of 200,
        // the positions are 70, 140, 210, 0.
        position = position > end ? 0 : position + 70;
        list.SetScrollPosition(position);
        world.RunFrame(1 / 60.0);
    };
    // These frames come before the first memory reading, so that more_MB shows what further
    // scrolling adds, not what the first rows need.
    for (int i = 0; i < 1000; ++i)
        scroll();
    const double memory = ResidentMegabytes();
    for (auto _ : state)
        scroll();
    state.counters["more_MB"] = ResidentMegabytes() - memory;
    int pictures = 0;
    // Counts the loaders that have a texture at the end. A count of zero would mean that the list
    // was scrolled without pictures.
    for (const Ref<ImageLoader>& loader : FindAll<ImageLoader>())
        pictures += loader->rawImage->texture != nullptr;
    state.counters["pictures"] = pictures;
    // Puts the former songs back before the scene changes, for whatever uses the catalog next.
    SongCatalog::ins->PrepareListSong(before);
    world.SwitchScene("Next", [] {});
    world.RunFrame(1 / 60.0);
}
BENCHMARK(ScrollSongs)->ArgName("songs")->Arg(100)->Arg(5000)->Iterations(3000)->Unit(benchmark::kMicrosecond);

} // namespace

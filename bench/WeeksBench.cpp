/*
 * Measures scrolling on the real week screen, filled with made-up weeks. It puts its own songs
 * into the shared catalog, loads the mode selection, opens the story mode from there, and lets
 * frames pass until the list can be used. Afterwards it restores the catalog and leaves the scene,
 * so that other benchmarks don't meet its weeks.
 */
#include "engine/base/BuildFolders.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScrollView.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/menus/weeks/ModListUI.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace rvx;

static std::shared_ptr<SongData> MakeWeeks(int count)
{
    auto data = std::make_shared<SongData>();
    for (int week = 0; week < count; ++week) {
        auto song = std::make_shared<Song>();
        // The number makes the ids unique, so each song forms a week of its own.
        song->id = song->weekId = "week-" + std::to_string(week);
        song->gameType = SongGameType::RVX;
        data->listSong.push_back(std::move(song));
    }
    return data;
}

/// Measures one frame of the week screen while the road of all weeks is scrolled. With a step of 0 the road stands
/// still, for comparison.
static void ScrollWeeks(benchmark::State& state)
{
    Resources::SetFolder(ContentFolder());
    World& world = World::Get();
    world.SetStepped(true);
    if (!SongCatalog::ins)
        CreateObject("LevelController")->Add<LevelController>();
    // Kept because the catalog is shared by the whole program; it is put back after the loop.
    const AssetRef<SongData> before = SongCatalog::ins->songData;
    SongCatalog::ins->PrepareListSong(MakeWeeks(int(state.range(0))));
    LoadScene("ModeSelect5");
    for (int i = 0; i < 10; ++i)
        world.RunFrame(1 / 60.0);
    ModeSelectController::ins->OnClickStoryMode();
    // Two seconds of the world's time, run before the list's extent is read below. That value is
    // read only once, so it must be final by then.
    for (int i = 0; i < 120; ++i)
        world.RunFrame(1 / 60.0);

    List& road = *ModListUI::ins->scroller;
    const float end = road.View()->Hidden().x;
    float position = 0;
    for (auto _ : state) {
        // Goes back to 0 in the frame after `end` was passed. A step of 0 never leaves the start.
        position = position > end ? 0 : position + float(state.range(1));
        road.SetScrollPosition(position);
        world.RunFrame(1 / 60.0);
    }
    SongCatalog::ins->PrepareListSong(before);
    world.SwitchScene("Next", [] {});
    world.RunFrame(1 / 60.0);
}
BENCHMARK(ScrollWeeks)->ArgNames({"weeks", "step"})->Args({60, 0})->Args({6, 70})->Args({60, 70})->Args({600, 70});

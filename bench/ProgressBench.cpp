#include "engine/base/BuildFolders.h"
#include "engine/scene/Resources.h"
#include "game/levels/LevelController.h"
#include "game/levels/SongCatalog.h"
#include "game/menus/challenges/ChallengeController.h"
#include "game/progress/achievements/AchievementCollection.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace rvx;

namespace {

/// Fills the list of songs. Creates a LevelController only if other benchmarks haven't, because there may only be one.
void ListSongs()
{
    Resources::SetFolder(ContentFolder());
    if (!SongCatalog::ins)
        CreateObject("LevelController")->Add<LevelController>();
    SongCatalog::ins->PrepareListSong(Resources::Load<SongData>("SongData"));
}

/// Checks 500 achievements after a song. The goal is less than 5 ms, so that the result appears smoothly.
void CheckAchievements(benchmark::State& state)
{
    ListSongs();
    auto authored = Resources::Load<AchievementCollection>("achievements/AchievementCollection");
    AchievementCollection all;
    while (all.allAchievements.size() < 500)
        for (const AchievementRef& one : authored->allAchievements)
            all.allAchievements.push_back(one);
    // It meets few conditions, so that most achievements stay open and are checked each time.
    auto lost = std::make_shared<FinishedGameActivity>();
    lost->MissCount = 5;
    for (auto _ : state)
        benchmark::DoNotOptimize(all.Check(FinishedSongActivity(lost)));
}
BENCHMARK(CheckAchievements)->Unit(benchmark::kMillisecond);

/// Opens a road of 100 challenges. The goal is less than a frame, 16 ms.
void OpenRoadOfChallenges(benchmark::State& state)
{
    ListSongs();
    const ChallengeRef authored = Resources::Load<ChallengeRoadMap>("challenges/RoadMap")->start;
    auto road = std::make_shared<ChallengeRoadMap>();
    for (int i = 0; i < 100; ++i) {
        auto step = std::make_shared<GeneralChallenge>();
        step->challengeAchievements = authored->challengeAchievements;
        if (road->start)
            step->nextChallenges = {road->start};
        road->start = step;
    }
    Ref<Object> screen = Instantiate(Resources::Template("ui/Screen"));
    // In the game, the mode selection has loaded it already.
    const Ref<Object> source = Resources::Template("menu/Challenges");
    World::Get().RunFrame(1 / 60.0);
    for (auto _ : state) {
        Ref<Object> panel = Instantiate(source, screen);
        panel->Get<ChallengeController>()->challengeRoadMap = road;
        World::Get().RunFrame(1 / 60.0);
        state.PauseTiming();
        DestroyNow(panel);
        state.ResumeTiming();
    }
    DestroyNow(screen);
}
BENCHMARK(OpenRoadOfChallenges)->Unit(benchmark::kMillisecond)->Iterations(20);

} // namespace

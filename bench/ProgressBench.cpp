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

/// Other benchmarks may have left a level controller, and there is only one.
void ListSongs()
{
    Resources::SetFolder(ContentFolder());
    if (!SongCatalog::ins)
        CreateObject("LevelController")->Add<LevelController>();
    SongCatalog::ins->PrepareListSong(Resources::Load<SongData>("SongData"));
}

/// What a finished song costs: under 5 ms, so that its result doesn't stumble.
void CheckAchievements(benchmark::State& state)
{
    ListSongs();
    auto authored = Resources::Load<AchievementCollection>("achievements/AchievementCollection");
    AchievementCollection all;
    while (all.allAchievements.size() < 500)
        for (const AchievementRef& one : authored->allAchievements)
            all.allAchievements.push_back(one);
    auto lost = std::make_shared<FinishedGameActivity>(); // meets little, so that most are asked each time
    lost->MissCount = 5;
    for (auto _ : state)
        benchmark::DoNotOptimize(all.Check(FinishedSongActivity(lost)));
}
BENCHMARK(CheckAchievements)->Unit(benchmark::kMillisecond);

/// A road of 100 steps is there within a frame, 16 ms.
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
    const Ref<Object> source = Resources::Template("menu/Challenges"); // loaded with the choice of modes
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

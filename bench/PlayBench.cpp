#include "engine/audio/SceneSound.h"
#include "engine/base/BuildFolders.h"
#include "engine/input/Input.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Display.h"
#include "engine/view/SpriteRenderer.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/modes/food/FoodGameController.h"
#include "game/play/GameController.h"
#include "game/play/music/MusicController.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace rvx;

namespace bench {
namespace {

/// Starts a song that plays itself in the game's real scene. Returns when the song is playing.
Ref<GameController> StartSong(const char* song, Difficulty difficulty, GameMode mode = GameMode::FreePlay)
{
    Resources::SetFolder(ContentFolder());
    World& world = World::Get();
    world.SetStepped(true);
    if (!LevelController::ins)
        CreateObject("LevelController")->Add<LevelController>();
    GameConfig::TIME_CHARACTER_TEST_SONG = 1000; // seconds: the whole song
    ModeChoice::ins->gameDifficultMode = difficulty;
    SongRun::ins->StartGame(mode, song, false);
    LoadScene(SongRun::ins->GetSceneGameName());
    world.RunFrame(1 / 60.0);
    GameConfig::AUTO_PLAY = true;
    GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0; // conversations would wait for a player
    Ref<GameController> play;
    while (!play || !play->isPlaying()) {
        world.RunFrame(1 / 60.0);
        play = FindFirst<GameController>();
    }
    return play;
}

/// Replaces the song's notes, so that 64 are on the screen at any time. Half of them are the opponent's.
void MakeDense(GameController& play)
{
    LevelData& chart = *play.musicController->levelData;
    const float window = play.timeMoving + 5.1f / play.boxSpeed, gap = window / 64;
    chart.boxes.clear();
    for (int i = 0; float(i) * gap < 110; ++i) {
        auto note = std::make_shared<BoxBaseData>();
        note->note_id = i & 3;
        note->start_time = 3 + float(i) * gap;
        note->mustHitSection = i / 4 % 2;
        chart.boxes.push_back(note);
    }
    chart.numNote = int(chart.boxes.size());
}

void RunUntil(GameController& play, float position)
{
    while (play.GetSongPosition() < position)
        World::Get().RunFrame(1 / 60.0);
}

/// Starts a song from a plate in the kitchen.
Ref<GameController> StartInKitchen()
{
    StartSong("lamplight-strut", Difficulty::hard);
    ModeChoice::ins->gameMode = GameMode::Food;
    LoadScene("GameFood");
    for (int i = 0; i < 3; ++i)
        World::Get().RunFrame(1 / 60.0);
    Ref<FoodGameController> kitchen = FindFirst<FoodGameController>();
    kitchen->SkipAnimation();
    GameController::notDie = true; // because hits don't restore health in the kitchen
    kitchen->disks.front()->OnClick();
    while (!kitchen->isPlaying())
        World::Get().RunFrame(1 / 60.0);
    kitchen->musicController->currentSong->endTime = 60;
    return kitchen;
}

/// Measures everything in a frame except drawing: notes, hits, singers, display, sound.
void FrameOfADenseSong(benchmark::State& state, const char* song, float from, GameMode mode = GameMode::FreePlay)
{
    Ref<GameController> play = song ? StartSong(song, Difficulty::hard, mode) : StartInKitchen();
    MakeDense(*play);
    play->SeekToTime(from);
    RunUntil(*play, from + 2);
    size_t notes = 0, frames = 0;
    for (auto _ : state) {
        World::Get().RunFrame(1 / 60.0);
        play->ForEachPool([&notes](GameObjectPool& pool, bool) { notes += pool.InUseList().size(); });
        if (++frames; play->GetSongPosition() > from + 10) {
            state.PauseTiming();
            play->SeekToTime(from);
            RunUntil(*play, from + 2);
            state.ResumeTiming();
        }
    }
    state.counters["notes"] = double(notes) / double(frames);
}
BENCHMARK_CAPTURE(FrameOfADenseSong, plain, "lamplight-strut", 10)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, kitchen, nullptr, 10)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, directed, "copper-carnival", 62)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, tryingASinger, "lamplight-strut", 10, GameMode::CharacterTest)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, tryingASingerV2, "lamplight-strut", 10, GameMode::CharacterTestV2)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, two_players, "lamplight-strut", 10, GameMode::TwoJivler)
    ->Unit(benchmark::kMicrosecond);

/// The same in the shooting mode, with a finger that holds the trigger all the time.
void FrameOfADenseStall(benchmark::State& state)
{
    Input::Get().InjectTouch(1, TouchPhase::Began, {270, 100}, Time::RealNow());
    Input::Get().Update(960, 1);
    FrameOfADenseSong(state, "lamplight-strut", 10, GameMode::FreePlayShottingGame);
    Input::Get().ReleaseAll(Time::RealNow());
    Input::Get().Update(960, 1);
}
BENCHMARK(FrameOfADenseStall)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, rising, "lamplight-strut", 10, GameMode::FreePlayNoteUp)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfADenseSong, lying, "lamplight-strut", 10, GameMode::FreePlayLandscape)
    ->Unit(benchmark::kMicrosecond);

/// Plays a song of two minutes from beginning to end, with its sound.
void WholeSong(benchmark::State& state)
{
    for (auto _ : state) {
        Ref<GameController> play = StartSong("storm-kite", Difficulty::hard);
        while (play && play->isPlaying())
            World::Get().RunFrame(1 / 60.0);
        state.counters["seconds"] = play ? play->GetSongPosition() : 0;
    }
    // Waits for the scene with the result, which would otherwise replace that of the next benchmark.
    while (FindFirst<GameController>())
        World::Get().RunFrame(1 / 60.0);
}
BENCHMARK(WholeSong)->Unit(benchmark::kMillisecond)->Iterations(1);

/// Draws a play. Without a graphics card this measures the software renderer.
void DrawAPlay(benchmark::State& state, const char* song, float at)
{
    auto display = Display::Open({.width = 540, .height = 960, .offscreen = true});
    if (!display)
        return state.SkipWithError(display.Message().c_str());
    (*display)->draws = false;
    Ref<GameController> play = StartSong(song, Difficulty::hard);
    RunUntil(*play, at);
    (*display)->draws = true;
    World::Get().RunFrame(1 / 60.0); // uploads the pictures to the graphics device
    for (auto _ : state) {
        World::Get().RunFrame(1 / 60.0);
        benchmark::DoNotOptimize((*display)->ReadScreen());
    }
    World::Get().SwitchScene("Next", [] {});
    World::Get().RunFrame(1 / 60.0);
}
BENCHMARK_CAPTURE(DrawAPlay, plain, "lamplight-strut", 20)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(DrawAPlay, directed, "copper-carnival", 64)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

/// Plays one second of a film of 1904 x 1428 pixels, with 30 pictures and sound.
void SecondOfAFilm(benchmark::State& state)
{
    Resources::SetFolder(ContentFolder());
    World::Get().SetStepped(true);
    Ref<Object> screen = CreateObject("Screen");
    screen->Add<SpriteRenderer>();
    Ref<VideoPlayer> film = screen->Add<VideoPlayer>();
    film->SetSource("film/intro");
    film->loop = true;
    film->Play();
    for (auto _ : state)
        for (int frame = 0; frame < 60; ++frame)
            World::Get().RunFrame(1 / 60.0);
    if (!film->IsPlaying())
        state.SkipWithError("the film doesn't play");
    DestroyNow(screen);
}
BENCHMARK(SecondOfAFilm)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

} // namespace
} // namespace bench

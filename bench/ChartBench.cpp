/*
 * Measures how fast a LevelData component turns the text of a chart into notes. The chart is
 * generated once, before the loop, and the same component then reads it again in each run. After
 * the loop, the number of notes and the bytes read per second are reported.
 */
#include "engine/base/JsonWriter.h"
#include "engine/object/World.h"
#include "game/stage/LevelData.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace rvx;

namespace {

/// Returns a chart of 1 MB in the format of the song tool, with sections of 16 notes.
TextAsset Chart()
{
    JsonWriter json;
    json.BeginObject().Key("song").BeginObject().Key("bpm").Number(150).Key("notes").BeginList();
    for (int section = 0; json.Result().size() < 1'000'000; section++) {
        json.BeginObject().Key("lengthInSteps").Number(16).Key("sectionBeats").Number(4).Key("bpm").Number(150);
        json.Key("changeBPM").Bool(false).Key("mustHitSection").Bool(section % 2).Key("sectionNotes").BeginList();
        // At 150 beats a minute, a beat lasts 400 ms and a step, a quarter of it, 100 ms. The 16
        // steps fill the 1600 ms of a section: note 5 of section 3 is at 4800 + 500 = 5300.
        for (int note = 0; note < 16; note++)
            json.BeginList()
                .Number(section * 1600 + note * 100)
                .Number(note % 4)
                .Number(0)
                .Text("")
                .Number(60)
                .EndList();
        json.EndList().EndObject();
    }
    json.EndList().EndObject().EndObject();
    return {"chart", json.Take()};
}

void ChartToNotes(benchmark::State& state)
{
    TextAsset chart = Chart();
    Ref<LevelData> data = CreateObject("Clock")->Add<LevelData>();
    for (auto _ : state)
        data->Init(chart);
    state.counters["notes"] = double(data->boxes.size());
    state.SetBytesProcessed(state.iterations() * int64_t(chart.text.size()));
}
BENCHMARK(ChartToNotes)->Unit(benchmark::kMillisecond);

} // namespace

/*
 * Times the reading and writing of JSON, the formatting of text and the access to player settings.
 * The two JSON benchmarks read the same generated chart, once as a stream of events and once as a
 * whole tree, so that their times can be compared. The settings benchmarks fill a Settings object
 * of their own before the measured loop, so nothing carries over from one to the other.
 */
#include "engine/base/Json.h"
#include "engine/base/JsonWriter.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

/// Returns a chart of 1 MB, with sections of 16 notes.
const std::string& Chart()
{
    // A static local is built on the first call and then kept, so the benchmarks that read it
    // share one text.
    static const std::string chart = [] {
        JsonWriter json;
        json.BeginObject().Key("song").BeginObject().Key("notes").BeginList();
        // The size is checked only between sections, so the text ends a little over 1 MB, but with
        // a complete last section.
        for (int section = 0; json.Result().size() < 1'000'000; section++) {
            json.BeginObject()
                .Key("lengthInSteps")
                .Number(16)
                .Key("mustHitSection")
                .Bool(section % 2)
                .Key("sectionNotes")
                .BeginList();
            // The factor 100.5 puts fractions into the times: note 1 of section 0 is at 100.5.
            // Note 15 is at 1507.5, still before the next section at 1600, so the times keep
            // rising.
            for (int note = 0; note < 16; note++)
                json.BeginList().Number(section * 1600 + note * 100.5f).Number(note % 4).Number(0).EndList();
            json.EndList().EndObject();
        }
        json.EndList().EndObject().EndObject();
        return json.Take();
    }();
    return chart;
}

// Adds up the numbers so that the handler does a little work for each. The sum also includes
// lengthInSteps, not just the values of notes.
struct NoteCounter : JsonEvents {
    double sum = 0;
    void Number(double value, std::string_view) override { sum += value; }
};

void JsonEventsOfChart(benchmark::State& state)
{
    for (auto _ : state) {
        NoteCounter counter;
        benchmark::DoNotOptimize(bool(ReadJson(Chart(), counter)));
    }
}
BENCHMARK(JsonEventsOfChart)->Unit(benchmark::kMillisecond);

void JsonTreeOfChart(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(bool(Json::Parse(Chart())));
}
BENCHMARK(JsonTreeOfChart)->Unit(benchmark::kMillisecond);

void FormatScore(benchmark::State& state)
{
    std::string text;
    int score = 0;
    // The score grows in each run, so the same text isn't formatted again and again. The string is
    // reused, and can keep its memory.
    for (auto _ : state)
        FormatInto(text, "Score: {0:#,##0} | Accuracy: {1:0.#}%", score += 350, 97.25f);
}
BENCHMARK(FormatScore);

/// Reads 20,000 values of a player's settings, and formats the key for each.
void ReadSettings(benchmark::State& state)
{
    Settings settings;
    for (int i = 0; i < 5000; i++)
        settings.SetInt(Format("high_score_song-{0}-hard", i), i);
    std::string key;
    for (auto _ : state) {
        int64_t sum = 0;
        for (int i = 0; i < 20'000; i++) {
            // Only the songs 0 to 4,999 are stored, but the keys go up to 9,999, so half of the
            // reads find nothing. Each key is read twice: song 7 at i = 7 and at i = 10,007.
            FormatInto(key, "high_score_song-{0}-hard", i % 10'000);
            sum += settings.GetInt(key);
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(ReadSettings)->Unit(benchmark::kMillisecond);

void WriteSettings(benchmark::State& state)
{
    Settings settings;
    for (int i = 0; i < 5000; i++)
        settings.SetInt(Format("high_score_song-{0}-hard", i), i);
    // Writes the whole set of 5,000 values in each run. The values don't change in between.
    for (auto _ : state)
        benchmark::DoNotOptimize(settings.Write());
}
BENCHMARK(WriteSettings)->Unit(benchmark::kMillisecond);

} // namespace

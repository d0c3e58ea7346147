#include "engine/base/BuildFolders.h"
#include "tools/songs/Charts.h"
#include "tools/songs/Measure.h"
#include "tools/songs/OggFile.h"
#include "tools/songs/Render.h"

#include <filesystem>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <set>
#include <unistd.h>

using namespace rvx::songs;

namespace {

Score Fixture()
{
    engine::Result<Score> score = ReadScore(engine::SourceFolder() + "/tests/tools/songs/fixture.txt");
    EXPECT_TRUE(score) << score.Message();
    return score ? std::move(*score) : Score{};
}

std::vector<int> Starts(const std::vector<ChartNote>& notes)
{
    std::vector<int> starts;
    for (const ChartNote& note : notes)
        starts.push_back(note.start);
    return starts;
}

} // namespace

TEST(SongPattern, SharesABarAmongItsTokens)
{
    struct Case {
        const char* text;
        std::vector<std::pair<Ticks, Ticks>> places;
    };
    const Case cases[] = {
        {"a b", {{0, 1920}, {1920, 1920}}},
        {"a . - b", {{0, 960}, {2880, 960}}},
        {"a - [b c] d", {{0, 1920}, {1920, 480}, {2400, 480}, {2880, 960}}},
        {"a*3", {{0, 1280}, {1280, 1280}, {2560, 1280}}},
        {"a b - | - c", {{0, 1280}, {1280, 4480}, {5760, 1920}}},
        {"a | %", {{0, 3840}, {3840, 3840}}},
    };
    for (const Case& c : cases) {
        engine::Result<Pattern> pattern = ParsePattern(c.text);
        ASSERT_TRUE(pattern) << c.text;
        std::vector<std::pair<Ticks, Ticks>> places;
        for (const PatternEvent& event : pattern->events)
            places.emplace_back(event.start, event.length);
        EXPECT_EQ(places, c.places) << c.text;
    }
    for (const char* wrong : {"a [b", "a ] b", "[]", "a*0", "a | | b", ""})
        EXPECT_FALSE(ParsePattern(wrong)) << wrong;
}

TEST(SongScore, NamesTheLineOfAMistake)
{
    const char* head = "tempo 120\npart keys sound=pad\n";
    const std::pair<const char*, const char*> cases[] = {
        {"section A 1\n    chords H\n", "score:4: unknown chord H"},
        {"section A 1\n    flute c4\n", "score:4: no part or singer flute"},
        {"section A 1\n    keys c4 | d4\n", "score:4: 2 bars are more than the section has"},
        {"section A 1\n    keys q4\n", "score:4: keys: unknown note q4"},
        {"colour red\n", "score:3: unknown word colour"},
    };
    for (auto [text, message] : cases) {
        engine::Result<Score> score = ParseScore(std::string(head) + text, "score");
        ASSERT_FALSE(score) << text;
        EXPECT_EQ(score.Message(), message);
    }
}

TEST(SongChart, IsWhatIsSungAndEasierIsLess)
{
    Score score = Fixture();
    std::vector<ChartNote> hard = MakeChart(score, Level::Hard);
    // Bars of two seconds, then of 1.6. The accent is a chord of two.
    EXPECT_THAT(Starts(hard), testing::ElementsAre(0, 500, 1000, 1250, 1500, 2000, 2000, 4000, 4200, 4400, 4600, 4800,
                                                   5000, 5200, 5600));
    EXPECT_GT(hard.back().length, 900);
    std::vector<int> all = Starts(hard);
    size_t before = hard.size();
    for (Level level : {Level::Normal, Level::Easy}) {
        std::vector<ChartNote> chart = MakeChart(score, level);
        EXPECT_LT(chart.size(), before);
        before = chart.size();
        for (const ChartNote& note : chart)
            EXPECT_THAT(all, testing::Contains(note.start));
    }
}

TEST(SongTempo, ChangesWhereTheCastKeepsTheBeat)
{
    for (auto [tempo, lost] : {std::pair(150, 1u), {152, 0u}}) { // after a minute at 136: 37.5 and 38 bars
        engine::Result<Score> score =
            ParseScore(fmt::format("tempo 136\nsection A 34\nsection B 2 tempo={}\n", tempo), "score");
        ASSERT_TRUE(score) << score.Message();
        EXPECT_EQ(FindLostBeats(*score).size(), lost) << tempo;
    }
    for (const auto& song : std::filesystem::directory_iterator(engine::SourceFolder() + "/content/songs"))
        if (song.is_directory()) {
            engine::Result<Score> score = ReadScore(song.path() / "score.txt");
            ASSERT_TRUE(score) << score.Message();
            EXPECT_THAT(FindLostBeats(*score), testing::IsEmpty()) << song.path();
        }
}

TEST(SongVoices, SetInWithTheirChartNotes)
{
    Score score = Fixture();
    engine::Result<Tracks> tracks = RenderSong(score);
    ASSERT_TRUE(tracks) << tracks.Message();
    EXPECT_EQ(tracks->band.Frames(), tracks->voices.Frames());
    std::set<int> starts;
    for (const ChartNote& note : MakeChart(score, Level::Hard))
        if (note.start != 0 && note.start != 1500) // the first has no silence before it, the other slides
            starts.insert(note.start);
    for (int start : starts) {
        std::optional<double> onset = FindOnset(tracks->voices, start / 1000.0, 0.04);
        ASSERT_TRUE(onset) << start;
        EXPECT_NEAR(*onset * 1000, start, 10) << start;
    }
    Loudness loudness = MeasureLoudness(Sum(tracks->band, tracks->voices));
    EXPECT_NEAR(loudness.integrated, -14, 0.7);
    EXPECT_LT(loudness.truePeak, -1);
}

TEST(SongFile, KeepsEverySampleInItsPlace)
{
    Stereo clicks(30011);
    for (size_t at : {size_t(0), size_t(12345), size_t(30000)})
        for (size_t i = at; i < at + 10; i++)
            clicks.left[i] = clicks.right[i] = 0.8f;
    std::string path = std::filesystem::temp_directory_path() / ("rvx-clicks-" + std::to_string(getpid()) + ".ogg");
    ASSERT_TRUE(WriteOgg(path, clicks, 8));
    engine::Result<Stereo> read = ReadOgg(path);
    std::filesystem::remove(path);
    ASSERT_TRUE(read) << read.Message();
    ASSERT_EQ(read->Frames(), clicks.Frames());
    for (size_t at : {size_t(0), size_t(12345), size_t(30000)}) {
        EXPECT_GT(read->left[at + 5], 0.5f);
        if (at > 0)
            EXPECT_LT(std::abs(read->left[at - 8]), 0.2f);
        EXPECT_LT(std::abs(read->left[std::min(at + 40, read->Frames() - 1)]), 0.2f);
    }
}

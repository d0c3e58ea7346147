/*
 * Tests songs from the written score to the delivered files. Most tests parse a few lines of score
 * with ScoreOf and follow them through one step, such as patterns, lanes, charts, harmony or
 * rendered sound. Others walk through the source folder and hold the songs in it to the same
 * rules, so a change of a score or of the chart code can fail here until the charts are written
 * again. Times come in three units: ticks in a score, milliseconds in chart notes and seconds in
 * sound.
 */
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "game/chart/ChartReader.h"
#include "tests/engine/base/TestFolder.h"
#include "tools/songs/Figures.h"
#include "tools/songs/Harmony.h"
#include "tools/songs/Lanes.h"
#include "tools/songs/Measure.h"
#include "tools/songs/OggFile.h"
#include "tools/songs/Remarks.h"
#include "tools/songs/Render.h"
#include "tools/songs/Singer.h"

#include <filesystem>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <map>
#include <set>
#include <stdexcept>
#include <unistd.h>

using namespace rvx::songs;

namespace {

/// Returns the score. A mistake in it ends the test with an exception.
Score Taken(engine::Result<Score> score)
{
    // Throws, because ASSERT can't be used in a function that returns a value.
    if (!score)
        throw std::runtime_error(score.Message());
    return std::move(*score);
}

Score Fixture() { return Taken(ReadScore(engine::SourceFolder() + "/tests/tools/songs/fixture.txt")); }
// The name score is what messages put before the line number, as in score:4.
Score ScoreOf(const std::string& text) { return Taken(ParseScore(text, "score")); }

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
    // A bar has 3840 ticks. In the third case its four tokens get 960 each, and the two in
    // brackets share one of these, 480 each. In the fifth case b takes 1280 and is held for 1280
    // more and for the first half of the next bar, 1920: 4480 together. A dot is a rest, and a
    // dash behind it holds nothing.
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
        {"note hot 1.4@0 2.1@0\nsection A 1\n", "score:3: the note hot is in bar 2, but the song has only 1"},
        {"\n", "score:3: the score has no section"},
    };
    for (auto [text, message] : cases) {
        engine::Result<Score> score = ParseScore(std::string(head) + text, "score");
        ASSERT_FALSE(score) << text;
        EXPECT_EQ(score.Message(), message);
    }
}

TEST(SongScore, TheExampleOfTheDocsMakesASong)
{
    const std::string docs = *engine::ReadFile(engine::SourceFolder() + "/content/songs/README.md");
    // If the title isn't found, begin is npos and the second search fails too, so checking end is
    // enough.
    const size_t begin = docs.find("title    Example"), end = docs.find("```", begin);
    ASSERT_NE(end, std::string::npos);
    const Score score = ScoreOf(docs.substr(begin, end - begin));
    EXPECT_THAT(ChartJson(score, MakeChart(score, Level::Normal), "example"), testing::HasSubstr("thistle"));
}

TEST(SongScore, MayHaveTabsAndTheMarksOfOtherEditors)
{
    std::string text = *engine::ReadFile(engine::SourceFolder() + "/tests/tools/songs/fixture.txt");
    text = "\xEF\xBB\xBF" + engine::Replace(engine::Replace(text, "    ", "\t"), "\n", "\r\n");
    const TestFolder folder;
    ASSERT_TRUE(engine::WriteFile(folder / "score.txt", text));
    const Score score = Taken(ReadScore(folder / "score.txt")), usual = Fixture();
    EXPECT_EQ(ChartJson(score, MakeChart(score, Level::Hard), "x"),
              ChartJson(usual, MakeChart(usual, Level::Hard), "x"));
}

TEST(SongScore, FillsKeysAndDoublesAreWrittenOnce)
{
    // Fill@2 replaces Beat in the second bar, so the drum has 2, 4 and 2 notes. up=2 raises c4
    // from 60 to 62 and the 5, a g, from 67 to 69. The last part copies the horn 12 semitones
    // higher: 74 and 81.
    const Score score = ScoreOf("part drum sound=drum:kick\n"
                                "part horn sound=pad at=c4\n"
                                "part shine sound=lead double=horn up=12\n"
                                "groove Beat\n    drum x x\n"
                                "groove Fill\n    drum x*4\n"
                                "section A 3 up=2\n    play Beat Fill@2\n    chords C\n    horn c4 | 5 | .\n");
    auto starts = [](const Part& part) {
        std::vector<int> bars(3);
        for (const BandNote& note : part.notes)
            bars[note.start / ticksPerBar]++;
        return bars;
    };
    auto pitches = [](const Part& part) {
        std::vector<int> all;
        for (const BandNote& note : part.notes)
            all.push_back(note.pitch);
        return all;
    };
    EXPECT_THAT(starts(score.parts[0]), testing::ElementsAre(2, 4, 2));
    EXPECT_THAT(pitches(score.parts[1]), testing::ElementsAre(62, 69)) << "written in C, played in D";
    EXPECT_THAT(pitches(score.parts[2]), testing::ElementsAre(74, 81));
}

TEST(SongLanes, FollowTheTuneAndLetThumbsTakeTurns)
{
    // Notes follow each other at gap seconds. A lane of -1 is free to be chosen, and only the
    // first note can be given a fixed one.
    auto lanes = [](double gap, const std::vector<int>& pitches, int fixed = -1) {
        std::vector<LaneNote> phrase;
        for (int pitch : pitches)
            phrase.push_back({gap * static_cast<double>(phrase.size()), pitch, phrase.empty() ? fixed : -1});
        ChooseLanes(phrase);
        std::vector<int> chosen;
        for (const LaneNote& note : phrase)
            chosen.push_back(note.lane);
        return chosen;
    };
    // Equal pitches of the phrase share a lane, and the highest gets the last.
    EXPECT_THAT(lanes(0.5, {60, 62, 64, 67, 64, 60}), testing::ElementsAre(0, 1, 2, 3, 2, 0));
    EXPECT_THAT(lanes(0.5, {60, 60, 67, 67}), testing::ElementsAre(0, 0, 3, 3));
    EXPECT_EQ(lanes(0.5, {60, 62, 64}, 3).front(), 3);
    std::vector<int> run = lanes(0.11, {60, 62, 64, 65, 67, 69, 71, 72});
    for (size_t i = 1; i < run.size(); i++) {
        EXPECT_NE(run[i], run[i - 1]);
        // In a quick run, one thumb may play two notes in a row but not three.
        if (i > 1)
            EXPECT_FALSE(ThumbOf(run[i]) == ThumbOf(run[i - 1]) && ThumbOf(run[i]) == ThumbOf(run[i - 2])) << i;
    }
}

TEST(SongChart, IsWhatIsSungAndEasierIsLess)
{
    Score score = Fixture();
    // Rounded to milliseconds like the chart, so that starts can be compared as whole numbers.
    std::vector<int> sung;
    for (const SungLine& voice : score.voices)
        for (const SungNote& note : voice.notes)
            sung.push_back(static_cast<int>(std::lround(score.Seconds(note.start) * 1000)));
    size_t before = sung.size() + 3; // chords add notes
    // The order matters: each level must have fewer notes than the harder one before it.
    for (Level level : {Level::Hard, Level::Normal, Level::Easy}) {
        std::vector<ChartNote> chart = MakeChart(score, level);
        EXPECT_LT(chart.size(), before);
        before = chart.size();
        EXPECT_THAT(Starts(chart), testing::Each(testing::AnyOfArray(sung)));
        EXPECT_GT(chart.back().length, 900) << "the last syllable must be a long note";
    }
}

TEST(SongChart, ThinsOutWhereTheScoreIsQuiet)
{
    for (auto [quiet, share] : {std::pair("no", 1.0), {"yes", quietShare}}) {
        // Both sections have the same tune, so the ratio of their notes shows the effect of quiet
        // alone.
        const Score score = ScoreOf(
            fmt::format("tempo 120\nplace 1\nsinger pip side=bf\nsection Run 8\n    pip [c4 d e f]*4 | % | % | .\n"
                        "section Rest 8 quiet={}\n    pip [c4 d e f]*4 | % | % | .\n",
                        quiet));
        for (Level level : {Level::Easy, Level::Normal, Level::Hard}) {
            std::map<std::string, double> notes; // number of notes in each section
            for (const ChartNote& note : MakeChart(score, level))
                notes[score.SectionAt(note.bar * ticksPerBar).name]++;
            EXPECT_NEAR(notes["Rest"] / notes["Run"], share, 0.15);
        }
    }
}

TEST(SongChart, LeavesNoPhraseOfALeadWithoutANote)
{
    // Short phrases far apart, as in the tutorial, and an instrument whose notes may be left out.
    const Score score =
        ScoreOf("tempo 100\nplace -0.25\nsinger pip side=bf\nsinger lid side=bf sound=pad\nsection A 24\n"
                "    pip c4 . c . | . | c c c . | . | c . . . | .\nsection B 12 quiet=yes\n"
                "    pip c4 c c . | . | c . . . | .\nsection C 3\n    lid . | c4 . . . | .\n");
    for (Level level : {Level::Easy, Level::Normal, Level::Hard}) {
        std::set<int> bars;
        for (const ChartNote& note : MakeChart(score, level))
            bars.insert(note.bar);
        // The lines of 6 and 4 bars are repeated through their sections of 24 and 12, so pip has
        // notes in bars 0, 2, 4 and so on up to 34. The notes of lid, behind bar 36, are not asked
        // for.
        for (int bar = 0; bar < 36; bar += 2)
            EXPECT_TRUE(bars.contains(bar)) << "bar " << bar + 1;
    }
}

TEST(SongLead, IsNamedWhereItCannotBeSungBack)
{
    struct Case {
        const char *verse, *chorus, *fault;
    };
    // At 120 bpm a bar lasts 2 s, so the twelve notes of the fourth case are 12 / 2 = 6.0 a
    // second. In the sixth case, the first bar of the chorus comes back only in its fifth. An
    // empty fault stands for a lead that is accepted.
    const Case cases[] = {
        {"c4 d e d", "f4 - a -", ""},
        {"c4 d e d", "[f4 g a .] c5 a4 .", ""}, // the quick run is allowed, because it is the hook
        {"[c4 d e d] [c d e d] c d", "f4 - a -", "syllables in a row"},
        {"[c4 d e]*4", "f4 - a -", "the verses have 6.0 syllables a second"},
        {"c4 d e d", "[f4 g] [a g] [a g] [a g]", "a bar of 8 notes"},
        {"c4 d e d", "f4 - a - | a - f - | f g a - | a g f -", "the bar that begins the chorus"},
        {"c4 d e d", "c4 - d -", "semitones above"},
        {"[c4 d e d]*4", "f4 - a -", "of the lead's notes"},
    };
    for (const Case& c : cases) {
        const Score score = ScoreOf(fmt::format("tempo 120\nplace 1\nsinger pip side=bf\nsection Verse 4\n    pip {}\n"
                                                "section Chorus 8\n    pip {}\n",
                                                c.verse, c.chorus));
        // Further faults besides the expected one are allowed, while a good lead must have none.
        if (*c.fault)
            EXPECT_THAT(FindLeadFaults(score), testing::Contains(testing::HasSubstr(c.fault))) << c.verse;
        else
            EXPECT_THAT(FindLeadFaults(score), testing::IsEmpty()) << c.chorus;
    }
}

TEST(SongHarmony, HearsEachNoteAgainstAllChordsThatItLastsInto)
{
    struct Case {
        const char *line, *clash;
    };
    // The chords share the bar, so D7 with its f# begins at beat 3. A g held from beat 1 clashes
    // there, a semitone above. It is allowed if it soon moves to f#, or if it sounds for only a
    // beat.
    const Case cases[] = {
        // The note lasts into the chord with f#
        {"pip g4 - - .", "bar 1 beat 3.00 pip: g4 lies a semitone above a note of the chord"},
        {"organ x", "bar 1 beat 3.00 organ: g4 lies a semitone above a note of the chord"},
        {"pip b4 - - .", ""}, // in the key, and not a semitone above a note of the chord
        {"pip g#4 . . .", "bar 1 beat 1.00 pip: ab4 is outside the key"},
        {"pip g4 - [- f#] -", ""}, // a suspension, and where it resolves
        {"pip b4 - g f#", ""},     // outside of the chord for only one beat
        {"organ x - x -", ""},
    };
    for (const Case& c : cases) {
        const Score score =
            ScoreOf(fmt::format("key G major\nsinger pip side=bf\npart organ sound=pad at=d4\nsection A 1\n"
                                "    chords G D7\n    {}\n",
                                c.line));
        if (*c.clash)
            EXPECT_THAT(FindClashes(score), testing::ElementsAre(c.clash)) << c.line;
        else
            EXPECT_THAT(FindClashes(score), testing::IsEmpty()) << c.line;
    }
}

/// Returns the scores of songs, menus, films and loops.
std::vector<std::filesystem::path> AllScores()
{
    std::vector<std::filesystem::path> scores;
    // Takes files named score.txt and the texts that lie directly in a folder named Audio. The
    // three places must exist, or the iterator throws.
    for (const char* place : {"content", "mods", "tools"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::SourceFolder() + "/" + place))
            if (const std::filesystem::path& path = entry.path();
                path.filename() == "score.txt" ||
                (path.extension() == ".txt" && path.parent_path().filename() == "Audio"))
                scores.push_back(path);
    return scores;
}

TEST(SongHarmony, NoWrittenMusicHasWrongNotes)
{
    const std::vector<std::filesystem::path> scores = AllScores();
    // Without a known file in the list, a search that finds nothing would pass the loop below
    // unnoticed.
    EXPECT_THAT(scores, testing::Contains(engine::SourceFolder() + "/content/Audio/menu.txt"));
    for (const std::filesystem::path& path : scores)
        EXPECT_THAT(FindClashes(Taken(ReadScore(path))), testing::IsEmpty()) << path;
}

TEST(SongStage, WhoSingsSaysWhatIsRead)
{
    // A bar lasts 2 s: bram sings from 0 s, pip from 4 s and juno from 8 s.
    const Score score = ScoreOf("tempo 120\nsinger bram side=op\nsinger pip side=bf\nsinger juno side=bf\nsection A 8\n"
                                "    bram a3 | . | . | . | . | . | . | .\n    pip . | . | c4 | . | . | . | . | .\n"
                                "    juno . | . | . | . | e4 | . | . | .\n");
    auto faults = [&](std::string color, std::string times) {
        return FindWrongSpeakers(score, "Stage\n    +DataEventHandler  listNoteEvents=[{triggerType=Lyric  "
                                        "mappingEventData2=\"Hey!\"  mappingEventData3=" +
                                            color + "  " + times + "}]\n");
    };
    EXPECT_THAT(faults("ffa8a4", "startTimes=[0 1 14]"), testing::IsEmpty()); // nobody sings at 14 s
    // Beats 4, 8 and 16 are 2, 4 and 8 s. Nobody sings in the bar at 2 s, pip sings at 4 s, and at
    // 8 s it is juno, so only the last time is wrong.
    EXPECT_THAT(faults("ffe99a", "curBeats=[4 8 16]"),
                testing::ElementsAre("\"Hey!\" at 8.0 s has the colour of a singer who is silent then"));
    EXPECT_THAT(faults("b9f8d4", "curBeats=[16]"), testing::IsEmpty());
}

TEST(SongChart, WhoIsHeardIsSeenToSing)
{
    const Score score =
        ScoreOf("singer bram side=op\nsinger pip side=bf\nsinger juno side=bf\nsinger horn side=bf sound=pad\n"
                "section A 4\n    bram a3 . . . | . | . | .\n    pip . | c4 d . . | c4 . . . | .\n"
                "    juno . | . . e4 f | . | g4 . . .\n    horn . | . | . . a4 .\n");
    engine::Result<rvx::SectionChart> chart =
        rvx::ReadSectionChart(ChartJson(score, MakeChart(score, Level::Hard), "song"));
    ASSERT_TRUE(chart) << chart.Message();
    // Notes of one beat share an entry, so a chord counts once. At two beats a second, start_time
    // * 2 is the beat.
    std::map<int, std::string> singers; // by beat
    for (const rvx::BoxBaseData& note : chart->notes)
        singers[int(std::lround(note.start_time * 2))] = !note.mustHitSection ? "bram"
                                                         : note.gfSection     ? "juno"
                                                                              : "pip";
    // Beat 10 is the horn, which is played and not sung: pip is shown for it. The map is sorted,
    // so the pairs come in the order of beats.
    EXPECT_THAT(singers, testing::ElementsAre(std::pair(0, "bram"), std::pair(4, "pip"), std::pair(5, "pip"),
                                              std::pair(6, "juno"), std::pair(7, "juno"), std::pair(8, "pip"),
                                              std::pair(10, "pip"), std::pair(12, "juno")));
}

/// Returns the folders of the game's own songs, or of the songs of a mod.
std::vector<std::filesystem::path> SongFolders(const std::string& place = "/content/songs")
{
    std::vector<std::filesystem::path> folders;
    // Doesn't go into the folders, and leaves out files beside them such as the README.
    for (const auto& entry : std::filesystem::directory_iterator(engine::SourceFolder() + place))
        if (entry.is_directory())
            folders.push_back(entry.path());
    return folders;
}

TEST(SongChart, DeliveredSongsKeepTheRulesAndTheirScores)
{
    std::vector<std::filesystem::path> folders = SongFolders();
    // The mods are named one by one, so another one is only checked once it is added here.
    for (const char* mod : {"first-bread", "night-post"})
        std::ranges::copy(SongFolders(fmt::format("/mods/{}/songs", mod)), std::back_inserter(folders));
    for (const std::filesystem::path& folder : folders) {
        const Score score = Taken(ReadScore(folder / "score.txt"));
        EXPECT_THAT(FindLostBeats(score), testing::IsEmpty()) << folder;
        EXPECT_THAT(FindChartFaults(score), testing::IsEmpty()) << folder;
        EXPECT_THAT(FindLeadFaults(score), testing::IsEmpty()) << folder;
        const std::string id = folder.filename();
        // Two folders up from a song: content for the game's own, the folder of the mod otherwise.
        const std::filesystem::path content = folder.parent_path().parent_path();
        // A mod has neither remarks of singers nor charts for trying singers
        const bool isOurs = content.filename() == "content";
        if (isOurs)
            EXPECT_THAT(FindWrongSpeakers(score, *engine::ReadFile(content / "maps/direction" / (id + ".template"))),
                        testing::IsEmpty())
                << folder;
        for (auto [level, suffix] : {std::pair(Level::Easy, "-easy"), {Level::Normal, ""}, {Level::Hard, "-hard"}}) {
            const std::vector<ChartNote> notes = MakeChart(score, level);
            const std::string file = id + suffix + ".json";
            // Maps a delivered file to the text it must have. The comparison is exact, so even a
            // change in how the JSON is written makes the charts out of date.
            std::map<std::filesystem::path, std::string> charts{{folder / file, ChartJson(score, notes, id)}};
            if (isOurs)
                charts[content / "LevelCharacterTest" / file] = SoloJson(score, notes, id);
            for (const auto& [path, chart] : charts) {
                engine::Result<std::string> delivered = engine::ReadFile(path);
                ASSERT_TRUE(delivered) << delivered.Message();
                // Not EXPECT_EQ, which would print both texts when they differ.
                EXPECT_TRUE(*delivered == chart) << path << " is older than its score: run `songs chart`";
            }
        }
    }
}

TEST(SongScore, NoTwoSongsShareAKeyAChorusOrSyllables)
{
    // The keys begin with key, chords or syllables, so the three kinds can't be mixed up in one
    // map.
    std::map<std::string, std::string> songs; // by the property that no other song may have
    for (const std::filesystem::path& folder : SongFolders()) {
        const Score score = Taken(ReadScore(folder / "score.txt"));
        auto chorus = std::ranges::find(score.sections, "Chorus", &Section::name);
        ASSERT_NE(chorus, score.sections.end()) << folder;
        const Ticks from = chorus->firstBar * ticksPerBar, to = from + chorus->bars * ticksPerBar;
        std::string chords;
        // Roots are counted from the first chord of the chorus, so a progression moved to another
        // key still counts as the same. A root of 0 after a first root of 7 gives (0 - 7 + 12) %
        // 12 = 5.
        for (const ChordEvent& event : score.chords)
            if (event.start >= from && event.start < to)
                chords += fmt::format(" {}:{}", (event.chord.root - score.ChordAt(from)->root + 12) % 12,
                                      fmt::join(event.chord.steps, ","));
        // A set, so order and repeats of syllables don't matter.
        std::set<std::string> syllables;
        for (const SungNote& note : std::ranges::find(score.voices, "pip", &SungLine::singer)->notes)
            syllables.insert(note.syllable);
        // try_emplace keeps an entry that is already there, so a second song with the same
        // property gets the name of the first one back and fails.
        for (const std::string& own :
             {"key " + score.key, "chords" + chords, fmt::format("syllables {}", fmt::join(syllables, " "))})
            EXPECT_EQ(songs.try_emplace(own, folder.filename()).first->second, folder.filename()) << own;
    }
}

TEST(SongScore, EachSongGoesFromSingerToSingerInItsOwnWay)
{
    constexpr double mostAlike = 0.8; // share of the bars that are sung by the same side in both songs
    std::map<std::string, std::string> forms;
    for (const std::filesystem::path& folder : SongFolders()) {
        const Score score = Taken(ReadScore(folder / "score.txt"));
        const std::string form = SungBars(score);
        // Only earlier songs are in the map, so each pair is compared once.
        for (const auto& [other, otherForm] : forms) {
            // The bars behind the end of the shorter song don't count.
            const size_t bars = std::min(form.size(), otherForm.size());
            size_t alike = 0;
            for (size_t bar = 0; bar < bars; bar++)
                alike += form[bar] == otherForm[bar];
            EXPECT_LT(static_cast<double>(alike), mostAlike * static_cast<double>(bars)) << folder << " and " << other;
        }
        forms[folder.filename()] = form;
    }
}

TEST(SongTempo, ChangesWhereTheCastKeepsTheBeat)
{
    // The first section lasts a minute: 37.5 bars at 150, 38 at 152
    for (auto [tempo, lost] : {std::pair(150, 1u), {152, 0u}}) {
        // 34 bars of 4 beats at 136 bpm take 34 * 4 * 60 / 136 = 60 s, which is where section B
        // begins.
        const Score score = ScoreOf(fmt::format("tempo 136\nsection A 34\nsection B 2 tempo={}\n", tempo));
        EXPECT_EQ(FindLostBeats(score).size(), lost) << tempo;
    }
}

TEST(SongVoices, SetInWithTheirChartNotes)
{
    Score score = Fixture();
    engine::Result<Tracks> tracks = RenderSong(score);
    ASSERT_TRUE(tracks) << tracks.Message();
    EXPECT_EQ(tracks->band.Frames(), tracks->voices.Frames());
    // A set, because the notes of a chord start together and need one onset.
    std::set<int> starts;
    for (const ChartNote& note : MakeChart(score, Level::Hard))
        if (note.start != 0 && note.start != 1500) // the first note has no silence before it, the other one slides
            starts.insert(note.start);
    for (int start : starts) {
        std::optional<double> onset = FindOnset(tracks->voices, start / 1000.0, 0.04);
        ASSERT_TRUE(onset) << start;
        EXPECT_NEAR(*onset * 1000, start, 10) << start;
    }
    Loudness loudness = MeasureLoudness(Sum(tracks->band, tracks->voices));
    EXPECT_NEAR(loudness.integrated, -14, 0.7);
    EXPECT_LT(loudness.truePeak, -1);
    for (const SectionFigures& section : MeasureSections(score, *tracks))
        EXPECT_NEAR(section.voices, voicesAboveBand, 2) << section.section->name;
}

TEST(SongVoices, BreatheInLongLinesBehindLongNotes)
{
    std::vector<Syllable> line;
    // Seven syllables of 0.25 s and one of 0.5 s make the 2.25 s. The step uses the syllable that
    // was just added, so the line has no gaps of its own.
    for (double start = 0; start < 20; start += line.back().length)
        line.push_back({.start = start, .length = line.size() % 8 == 7 ? 0.5 : 0.25}); // 2.25 s a phrase
    std::vector<Syllable> sung = line;
    // Breathe must leave the starts alone, and a length that differs from the original marks a
    // breath.
    Breathe(sung);
    double sungSince = 0, longest = 0;
    for (size_t i = 0; i < line.size(); i++) {
        EXPECT_EQ(sung[i].start, line[i].start);
        if (sung[i].length == line[i].length)
            continue;
        EXPECT_EQ(line[i].length, 0.5) << i;
        longest = std::max(longest, sung[i].start + sung[i].length - sungSince);
        // The next stretch begins where the syllable would have ended without the breath.
        sungSince = line[i].start + line[i].length;
    }
    // The last breath must come late in the line of 20 s, so breathing can't stop after the first
    // few phrases.
    EXPECT_GT(sungSince, 14);
    EXPECT_LT(longest, 6);
}

TEST(SongFile, KeepsEverySampleInItsPlace)
{
    // Not a round number of frames, so padding at the end would show in the count. The last click
    // covers frames 30000 to 30009 and leaves one frame behind it.
    Stereo clicks(30011);
    for (size_t at : {size_t(0), size_t(12345), size_t(30000)})
        for (size_t i = at; i < at + 10; i++)
            clicks.left[i] = clicks.right[i] = 0.8f;
    // The process id keeps tests that run at the same time from sharing the file.
    std::string path = std::filesystem::temp_directory_path() / ("rvx-clicks-" + std::to_string(getpid()) + ".ogg");
    ASSERT_TRUE(WriteOgg(path, clicks, 8));
    engine::Result<Stereo> read = ReadOgg(path);
    // Removed before the checks of the result, so that a failed one leaves no file behind.
    std::filesystem::remove(path);
    ASSERT_TRUE(read) << read.Message();
    ASSERT_EQ(read->Frames(), clicks.Frames());
    for (size_t at : {size_t(0), size_t(12345), size_t(30000)}) {
        EXPECT_GT(read->left[at + 5], 0.5f);
        // At 0 there is nothing before the click, and at - 8 would wrap around to a huge index.
        if (at > 0)
            EXPECT_LT(std::abs(read->left[at - 8]), 0.2f);
        // For the last click, 30040 is past the end, so the last frame, 30010, is read instead.
        EXPECT_LT(std::abs(read->left[std::min(at + 40, read->Frames() - 1)]), 0.2f);
    }
}

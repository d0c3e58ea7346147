/*
 * Checks how chart texts become notes and what is then worked out from them: tempo parts, thinner
 * chords, main notes, turns, drawing order and singers. The ChartReader tests call the two readers
 * directly, one for charts made of sections and one for charts made of tracks, and compare the
 * notes as text through Describe. The Charts tests go through Load, which also applies the choices
 * and settings, so these must be set before it is called. A damaged chart shows up as a logged
 * message and an empty list of notes.
 */
#include "engine/base/JsonWriter.h"
#include "engine/base/Random.h"
#include "game/chart/ChartReader.h"
#include "game/data/GameConfig.h"
#include "tests/engine/scene/Parts.h"
#include "tests/game/stage/TestPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

class Charts : public PlayTest {
protected:
    // Take also empties the log, so each check sees just the lines written since the last one.
    LogLines log;
};

std::string Many(const std::string& entry, int count = 50'001)
{
    std::string all = entry;
    for (int i = 1; i < count; ++i)
        all += "," + entry;
    return all;
}

/// Describes each note: start, length, lane, girlfriend, side, tag, pitch and tempo.
std::string Describe(const std::vector<BoxBaseData>& notes)
{
    // A tagged long note reads "1.5+0.25 lane 2 me 'Hey' 64 -1". The -1 at the end marks a note
    // that brings no tempo of its own.
    std::string text;
    for (const BoxBaseData& note : notes)
        text += fmt::format("{}{:g}+{:g} lane {}{} {} '{}' {} {}", text.empty() ? "" : " | ", note.start_time,
                            note.length, note.note_id, note.gfSection ? "g" : "", note.mustHitSection ? "me" : "op",
                            note.note_tag, note.midi, note.bpm);
    return text;
}

/// Returns a chart with one section that has these entries.
std::string Section(std::string_view entries, std::string_view more = R"("mustHitSection":true)")
{
    return fmt::format(R"({{"song":{{"bpm":100,"speed":1,"notes":[{{"sectionNotes":[{}],{}}}]}}}})", entries, more);
}

struct Case {
    const char* what;
    std::string text;
    const char* notes;
};

} // namespace

TEST(ChartReader, Sections)
{
    // An entry holds start and length in milliseconds around the lane, then tag and pitch; 1500
    // becomes 1.5 s. Without a pitch the lane is used as one. Lane "1.9" is cut to 1, an empty
    // entry is a note at 0 in lane 0, and values after the fifth are passed over. The girlfriend's
    // flag holds for lane 3 but not for lane 4. Tags lose their quotes. A tempo goes to one note
    // only: 90 is kept through the empty section and given to the note at 0.001 s.
    const Case cases[] = {
        {"a tap in a high lane", Section("[1500,5,0]"), "1.5+0 lane 5 me '' 5 -1"},
        {"a tagged long note with its pitch", Section(R"([1500,2,250,"Hey",64])"), "1.5+0.25 lane 2 me 'Hey' 64 -1"},
        {"the section's flags stand behind its notes", Section("[0,3,0],[0,4,0]", R"("gfSection":true)"),
         "0+0 lane 3g op '' 3 -1 | 0+0 lane 4 op '' 4 -1"},
        {"numbers as texts, a fraction for a lane", Section(R"(["500","1.9",null])"), "0.5+0 lane 1 me '' 1 -1"},
        {"tags of any kind", Section(R"([0,0,0,2],[0,0,0,null],[0,0,0,true],[0,0,0,["a",{"b":1.0}]],[0,0,0,"x\"y"])"),
         "0+0 lane 0 me '2' 0 -1 | 0+0 lane 0 me '' 0 -1 | 0+0 lane 0 me 'true' 0 -1 | "
         "0+0 lane 0 me '[a,{b:1.0}]' 0 -1 | 0+0 lane 0 me 'x\\y' 0 -1"},
        {"no note, too short, too long", Section("[10,-1,0],[],[1000,0,0,\"\",1,[],7]"),
         "0.01+0 lane -1 me '' -1 -1 | 0+0 lane 0 me '' 0 -1 | 1+0 lane 0 me '' 1 -1"},
        {"nothing where lists should be", R"({"song":{"notes":[null,{"sectionNotes":null}]},"notes":7})", ""},
        {"a tempo waits for the next note",
         R"({"song":{"notes":[{"changeBPM":true,"bpm":90,"sectionNotes":[]},)"
         R"({"sectionNotes":[[1,0,0],[2,0,0]]},{"changeBPM":true,"bpm":"150","sectionNotes":[[3,0,0]]}]}})",
         "0.001+0 lane 0 op '' 0 90 | 0.002+0 lane 0 op '' 0 -1 | 0.003+0 lane 0 op '' 0 150"},
    };
    for (const Case& test : cases) {
        auto chart = ReadSectionChart(test.text);
        ASSERT_TRUE(chart) << test.what << ": " << chart.Message();
        EXPECT_EQ(Describe(chart->notes), test.notes) << test.what;
    }
}

TEST(ChartReader, Tracks)
{
    // Times are in seconds here, and a missing pitch is 0 instead of the lane. Short names are
    // replaced by long ones even in values, which is why the tag "b1" comes out as 'start_time'.
    const Case cases[] = {
        {"short keys, in a list and in an object",
         R"({"g1":[{"o1":[[{"h1":2,"f1":true,"q1":"b1","n1":0.5,"b1":1.5,"midi":60}],{"x":{"h1":"3","bpm":150}}]}]})",
         "1.5+0.5 lane 2 me 'start_time' 60 -1 | 0+0 lane 3 op '' 0 150"},
        {"long keys; sub-notes are passed over",
         R"({"track_1":[{"notes":[[{"note_id":7,"start_time":1e1,"note_tag":5,"notes":[{"note_id":1}]}]]}]})",
         "10+0 lane 7 op '5' 0 -1"},
        {"no notes", R"({"g1":[]})", ""},
    };
    for (const Case& test : cases) {
        auto chart = ReadTrackChart(test.text);
        ASSERT_TRUE(chart) << test.what << ": " << chart.Message();
        EXPECT_EQ(Describe(chart->notes), test.notes) << test.what;
    }
    // The tempo is a whole number, so 120.9 is cut to 120.
    auto header = ReadTrackChart(R"({"c1":3,"e1":"12","bpm":120.9,"speed_offset":0.5})");
    EXPECT_EQ(fmt::format("{} {} {} {}", header->minLength, header->numNote, header->bpm, header->offsetSpeed),
              "3 12 120 0.5");

    std::string title;
    for (int i = 0; i < 1'000'000; ++i)
        title += "a1";
    EXPECT_TRUE(ReadTrackChart(R"({"g1":[],"title":")" + title + R"("})")) << "must accept a long title";
}

TEST_F(Charts, ADamagedOneSaysWhatIsWrongAndLeavesNoNotes)
{
    // Section puts 55 characters before its entries. The lone 5 is therefore column 56 and the
    // error is reported right behind it, at 57; the cut at 60 falls inside the entry "[1,2,0".
    // Both numbers change with the text in Section.
    const std::pair<std::string, const char*> cases[] = {
        {Section("[1,2,0").substr(0, 60), "line 1, column "},
        {Section("5"), "column 57: expected a list"},
        {R"({"song":"sectionNotes"})", "\"song\" is not an object"},
        {R"({"song":{"notes":{}},"x":"sectionNotes"})", "\"notes\" is not a list"},
        {R"({"notes":[{"sectionNotes":[]}]})", "there is no \"song\""},
        {"just words", "line 1, column "},
        {R"([1])", "expected an object"},
        {Section(Many("[]")), "longer than any song"},
        {Section(Many("[5,1,0]", 1001)), "more notes at once"},
        {R"({"song":{"notes":[)" + Many("{}") + R"(]},"x":"sectionNotes"})", "longer than any song"},
        {R"({"g1":[{"o1":[[)" + Many("{}") + "]]}]}", "longer than any song"},
        {R"({"g1":[{"o1":[[5]]}]})", "expected an object"},
    };
    for (const auto& [text, message] : cases) {
        auto data = Load(text);
        std::string said = log.Take();
        EXPECT_NE(said.find("Wrong format of level data: "), said.npos) << text << "\n" << said;
        EXPECT_NE(said.find(message), said.npos) << text << "\n" << said;
        EXPECT_TRUE(data->boxes.empty() && data->boxesOriginal.empty()) << text;
    }
    // An empty text gives no notes and no message here, whereas LevelData::Init reports it, as
    // ASongWithoutNotesIsDamaged shows.
    EXPECT_TRUE(Load("")->boxes.empty());
    EXPECT_EQ(log.Take(), "");
}

TEST_F(Charts, HeaderOfASong)
{
    auto data = Load(R"({"song":{"song":"My Good Song","bpm":0,"speed":1.4,"gf":"juno","needsVoices":true,)"
                     R"("notes":[{"sectionNotes":[[2000,0,0],[1000,1,0],[1000,2,0]]}]}})");
    EXPECT_EQ(data->bpm, 120);
    EXPECT_EQ(data->numNote, 3);
    // The offset is the part of the speed above 1: 1.4 gives 0.4 times the default speed.
    EXPECT_FLOAT_EQ(data->offsetSpeed, 0.4f * GameConfig::DEFAULT_BOX_SPEED);
    EXPECT_EQ(data->level->song.song, "my-good-song");
    EXPECT_EQ(data->level->song.gfVersion, "juno");
    EXPECT_EQ(data->level->song.needsVoices, "true");
    EXPECT_EQ(data->level->song.notes[0].sectionBeats, 4);
    // The note at 2000 ms comes first in the text but last in the list, which is sorted by start.
    EXPECT_EQ(data->boxes[2]->start_time, 2);
    EXPECT_NE(data->boxes[0], data->boxesOriginal[0]);

    EXPECT_EQ(Load(R"({"song":{"notes":[{"sectionNotes":[]}]}})")->offsetSpeed, 0)
        << "notes must move if the chart has no speed";
    EXPECT_EQ(Load(R"({"g1":[]})")->bpm, 120) << "a chart without a tempo must get the default one";
}

TEST_F(Charts, Tempo)
{
    auto list = [&](const std::string& text) {
        std::string lines;
        for (const BPMInfo& part : Load(text)->listBPMChanged)
            lines += fmt::format("{:g}-{:g} s {}>{} step {}-{} beat {}-{}\n", part.startTime, part.endTime,
                                 part.fromBpm, part.toBpm, part.curStepAtStartTime, part.curStepAtEndTime,
                                 part.curBeatAtStartTime, part.curBeatAtEndTime);
        return lines;
    };
    // 10 s at 120 are 20 beats, and a beat has four steps, which makes 80. The last part has no
    // end, so 999999 stands in for it.
    EXPECT_EQ(list(R"({"bpm":120,"g1":[{"o1":[[{"b1":10,"bpm":150}]]}]})"),
              "0-10 s 120>150 step 0-80 beat 0-20\n"
              "10-999999 s 150>150 step 80-999999 beat 20-999999\n");
    // The note at 5 s has no tempo and starts no part. From 4 to 6 s four beats pass at 120, which
    // leads from beat 4 to beat 8.
    EXPECT_EQ(list(R"({"bpm":60,"g1":[{"o1":[[{"b1":4,"bpm":120},{"b1":5},{"b1":6,"bpm":30}]]}]})"),
              "0-4 s 60>120 step 0-16 beat 0-4\n"
              "4-6 s 120>30 step 16-32 beat 4-8\n"
              "6-999999 s 30>30 step 32-999999 beat 8-999999\n");
    // In a section chart a part runs at its second tempo, not at its first as in a track chart:
    // four beats at 100 last 2.4 s, and four at 200 last 1.2 s. The last part has a real end time
    // here, though its steps and beats stay open.
    EXPECT_EQ(
        list(R"({"song":{"bpm":100,"notes":[{"sectionBeats":4,"sectionNotes":[]},{"changeBPM":true,"bpm":200}]}})"),
        "0-2.4 s 0>100 step 0-16 beat 0-4\n"
        "2.4-3.6 s 100>200 step 16-999999 beat 4-999999\n");
    // Time must go on without a tempo, and after a change to 0.
    EXPECT_EQ(
        list(R"({"song":{"notes":[{"sectionNotes":[]},{"changeBPM":true,"bpm":0},{"changeBPM":true,"bpm":60}]}})"),
        "0-4 s 0>0 step 0-32 beat 0-8\n"
        "4-8 s 0>60 step 32-999999 beat 8-999999\n");
    EXPECT_EQ(list(Section("[0,0,0]")), "");
}

TEST_F(Charts, TempoAtATime)
{
    auto data = Load(Section("[0,0,0]"));
    data->listBPMChanged = {BPMInfo(0, 10, 100, 200)};
    // Inside a part the tempo slides evenly: halfway from 100 to 200 it is 150.
    EXPECT_EQ(data->BpmByTime(5), 150);
    EXPECT_EQ(data->BpmByTime(12), 100) << "must be the song's own tempo outside the list";
    // The first part begins with a tempo of 0, which means none. Used as a tempo, it would make many of the first notes
    // vanish as parts of chords.
    data->listBPMChanged = {BPMInfo(0, 10, 0, 100), BPMInfo(10, 20, 100, 200)};
    EXPECT_EQ(data->BpmByTime(0), 100);
    EXPECT_EQ(data->BpmByTime(15), 150);
}

TEST_F(Charts, ChordsAreThinnerBelowHard)
{
    // Chords of three notes, of two notes, and of three notes with one tag, then three notes of the opponent.
    const std::string text =
        R"({"song":{"bpm":100,"notes":[{"mustHitSection":true,"sectionNotes":[[0,0,0],[0,1,0],[0,2,0],)"
        R"([2000,0,0],[2000,1,0],[4000,0,0],[4000,1,0],[4000,2,0,"x"]]},)"
        R"({"sectionNotes":[[6000,0,0],[6000,1,0],[6000,2,0]]}]}})";
    // Gives one character for each of the 11 notes in order: '-' for a skipped note, 'c' for one
    // left over from a thinned chord and '.' for an untouched one.
    auto left = [&](Difficulty difficulty) {
        choices.difficulty = difficulty;
        std::string result;
        for (const BoxRef& note : Load(text)->boxes)
            result += note->isSkip ? '-' : note->isCombineNote ? 'c' : '.';
        return result;
    };
    // Which note goes is random, so several seeds are tried. On normal the chord of three loses
    // its first or second note, while the pair, the tagged chord and the opponent's chord stay
    // whole.
    for (unsigned seed = 0; seed < 20; ++seed) {
        SharedRandom().Seed(seed);
        std::string normal = left(Difficulty::normal);
        EXPECT_TRUE(normal == "c-c........" || normal == "-cc........") << normal;
    }
    EXPECT_EQ(left(Difficulty::hard), "...........");
    // With the sides swapped the last three notes are the player's, so they are thinned and the
    // first eight are left alone.
    choices.isSwapped = true;
    EXPECT_EQ(left(Difficulty::easy).substr(0, 8), "........");
    EXPECT_NE(left(Difficulty::easy).substr(8), "...");
    SettingController::IsCombineNote = false;
    EXPECT_EQ(left(Difficulty::easy), "...........");
}

TEST_F(Charts, OfNotesAtOnceTheLongestIsTheMainNote)
{
    const std::string text = Section("[1000,0,250],[1000,1,500],[1070,2,0],[1200,3,0]");
    auto mains = [&] {
        std::string result;
        for (const BoxRef& note : Load(text)->boxes)
            result += note->isMainNote ? std::to_string(note->note_id) : "-";
        return result;
    };
    choices.difficulty = Difficulty::hard;
    // The note at 1070 ms still belongs to the chord at 1000 ms, where lane 1 is the longest with
    // 0.5 s. The one at 1200 ms stands alone and is its own main note.
    EXPECT_EQ(mains(), "-1-3");
    choices.mode = GameMode::Food;
    EXPECT_EQ(mains(), "0123");
    choices.mode = GameMode::FreePlay;
    SettingController::MultiNoteHitEffectEnable = false;
    EXPECT_EQ(mains(), "0123");
}

TEST_F(Charts, TurnsOfASide)
{
    auto data = Load(Section("[0,0,0],[2000,0,0],[4500,0,0]"));
    std::string turns;
    for (const BoxRef& note : data->boxes)
        turns += fmt::format("{}{} ", note->turnIndex, note->isLastNoteOfTurn ? "!" : "");
    // A gap of 2 s keeps the turn going, and one of 2.5 s begins the next.
    EXPECT_EQ(turns, "0 0! 1! ");
}

TEST_F(Charts, EarlierNotesLieAboveLaterOnes)
{
    auto data = Load(Section("[0,0,0],[100,0,0],[200,4,0],[210,1,0],[220,-1,0],[9000,0,0]"));
    data->CalculateOffsetSortingOrderForEachNote(6);
    std::string orders;
    for (const BoxRef& note : data->boxes)
        orders += std::to_string(note->offsetSortingOrder);
    // Each note rises by one for every later note close by in its lane. Lane 4 counts as lane 0,
    // so the first three get 2, 1 and 0. The event and the note at 9 s raise nothing.
    EXPECT_EQ(orders, "210000");
}

TEST_F(Charts, NotesBecomeDueOnce)
{
    auto data = Load(Section("[0,0,0],[1000,0,0],[1000,0,0],[2000,0,0]"));
    data->boxes[1]->isGenerate = true;
    // Of the three notes due by 1 s, one is already marked as generated, so two remain. Returned
    // notes are marked too, hence the empty second answer.
    EXPECT_EQ(data->GetNextNote(1).size(), 2u);
    EXPECT_EQ(data->GetNextNote(1).size(), 0u);
    EXPECT_EQ(data->GetNextNote(5).size(), 1u);
    EXPECT_EQ(data->GetNextNote(9).size(), 0u);
}

TEST_F(Charts, PitchesAndSpacing)
{
    auto data = Load(Section(R"([0,0,0,"",61],[1000,0,0,"",64],[1500,-1,0,"",-3],[3000,0,0,"",60])"));
    EXPECT_FLOAT_EQ(data->CalculateAvarageTimeBetweenTwoNote(), 1);
    // A single note has no gap to measure, and the result must be 0.
    EXPECT_EQ(Load(Section("[0,0,0]"))->CalculateAvarageTimeBetweenTwoNote(), 0);
    data->CaculateMidi();
    EXPECT_EQ(data->averageBfMidi, (61 + 64 - 3 + 60) / 4);
    // CaculateMidi replaces lanes by ones taken from the pitch: 61 gives 1. The event's -3 stays
    // negative, and it counts in the average, 182 / 4 = 45 in whole numbers.
    EXPECT_EQ(data->boxes[0]->note_id, 1);
    EXPECT_EQ(data->boxes[2]->note_id, -3);
}

TEST_F(Charts, VoicesBelongToWhoHasANote)
{
    auto song = Load(R"({"song":{"bpm":60,"notes":[{"mustHitSection":true,"sectionNotes":[[10000,0,0]]},)"
                     R"({"sectionNotes":[[20000,0,0]]}]}})");
    auto voices =
        Load(Section(R"([1000,0,0,"",50],[10100,0,0,"",60],[15000,0,0,"",62],[20400,0,0,"",40],[20500,0,0,"",42])"));
    auto stage = CreateObject("Stage")->Add<MapData>();
    // The side comes from the song, because all five voices lie in a section of the player. The
    // voice at 1 s precedes every note and goes to the first singer. The one at 15 s stays with
    // the player until the opponent's note at 20 s. A beat lasts 1 s at 60, so the last voice is
    // half a beat late and is not mapped.
    voices->PrepareVoiceData(*song, *stage);
    std::string singers;
    for (const BoxRef& voice : voices->boxes)
        singers += fmt::format("{}{} ", voice->isBfVoice ? "me" : "", voice->isOpVoice ? "op" : "");
    EXPECT_EQ(singers, "me me me op op ")
        << "half a beat after a note is too late for that note, but the singer must go on";
    EXPECT_EQ(voices->averageBfMidi, (50 + 60 + 62) / 3);
    EXPECT_EQ(voices->averageOpMidi, 41);
    EXPECT_TRUE(song->boxes[0]->isBfVoice && song->boxes[1]->isOpVoice);
    EXPECT_FALSE(voices->boxes[4]->isMapped);
}

TEST_F(Charts, EventsAreNoNotes)
{
    // Events are notes in lane -1: one beside a chord of two, and one long after the last note of the turn.
    auto data = Load(Section("[0,0,0],[0,1,0],[0,-1,9000],[1900,-1,0],[3800,0,0]"));
    std::string seen;
    for (const BoxRef& note : data->boxes)
        seen += fmt::format("{}{}{}{} ", note->note_id, note->isSkip ? "-" : "", note->isMainNote ? "m" : "",
                            note->isLastNoteOfTurn ? "!" : "");
    // The event's 9 s do not make it the main note of the chord, and it does not end the turn. Nor
    // does the event at 1.9 s bridge the gap: from note to note it is 3.8 s, so a new turn begins.
    EXPECT_EQ(seen, "0m 1! -1m -1m 0m! ");
}

TEST_F(Charts, ASongWithoutNotesIsDamaged)
{
    auto stage = CreateObject("Stage")->Add<MapData>();
    auto said = [&](const std::string& text) {
        stage->noteDatas = {std::make_shared<TextAsset>(TextAsset{"own", text})};
        CreateObject("Clock")->Add<LevelData>()->Init("own", stage);
        return log.Take().find("Wrong format of level data") != std::string::npos;
    };
    // A lone event does not count as a note, and neither does a header that promises five.
    for (const std::string& text :
         {std::string(), std::string("{}"), Section(""), Section("[0,-1,0]"), std::string(R"({"e1":5,"g1":[]})")})
        EXPECT_TRUE(said(text)) << text;
    EXPECT_FALSE(said(Section("[0,0,0]")));
}

TEST_F(Charts, NotesComeWhateverTheHeaderSays)
{
    for (const char* speed : {"0", "-3", "\"fast\""}) {
        const std::string section = Section("[0,0,0]"), from = "\"speed\":1";
        std::string text = section;
        // This relies on the exact text "speed":1 in Section. If that changes, find returns npos
        // and replace throws.
        text.replace(text.find(from), from.size(), std::string("\"speed\":") + speed);
        EXPECT_EQ(Load(text)->offsetSpeed, 0) << speed;
    }
    EXPECT_LE(Load(R"({"song":{"speed":1000,"notes":[{"sectionNotes":[[0,0,0]]}]}})")->offsetSpeed,
              9 * GameConfig::DEFAULT_BOX_SPEED)
        << "the speed must be limited, because long notes earn points by their length on the screen";
    // The header names no number of notes, so the two are counted.
    auto tracks = Load(R"({"speed_offset":-1000,"g1":[{"o1":[[{"b1":1},{"b1":2}]]}]})");
    EXPECT_EQ(tracks->numNote, 2);
    EXPECT_EQ(tracks->offsetSpeed, 0);
}

TEST_F(Charts, ThousandsAtOnceTakeNoTime)
{
    std::string notes;
    // i / 100 is a whole number of milliseconds, so 100 notes share each one and all 20,000 lie
    // within 0.2 s. The many different tags keep any grouping by tag busy.
    for (int i = 0; i < 20'000; ++i)
        notes += fmt::format("{}[{},{},0,\"tag{}\"]", i ? "," : "", i / 100, i % 4, i % 5000);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(Load(Section(notes))->boxes.empty()) << "must refuse more notes at once than a screen can show";
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}

TEST_F(Charts, TenThousandNotes)
{
    JsonWriter json;
    json.BeginObject().Key("song").BeginObject().Key("bpm").Number(180).Key("notes").BeginList();
    for (int section = 0; section < 100; ++section) {
        json.BeginObject().Key("mustHitSection").Bool(section % 2).Key("sectionNotes").BeginList();
        // Notes are written backwards, so the list is in order only if it gets sorted. A section
        // spans 99 * 13.33, about 1320 ms, and ends before the next one starts at 1333.
        for (int note = 99; note >= 0; --note)
            json.BeginList().Number(section * 1333 + note * 13.33).Number(note % 8).Number(note % 5 * 50).EndList();
        json.EndList().EndObject();
    }
    json.EndList().EndObject().EndObject();
    auto data = Load(json.Take());
    ASSERT_EQ(data->boxes.size(), 10000u);
    for (size_t i = 1; i < data->boxes.size(); ++i)
        ASSERT_LE(data->boxes[i - 1]->start_time, data->boxes[i]->start_time);
    // A side waits at most 2 * 1333 - 1320, about 1346 ms, for its next section, which is too
    // short to begin a new turn.
    EXPECT_EQ(data->boxes.back()->turnIndex, 0);
}

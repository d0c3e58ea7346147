/*
 * Compares the text that ChartJsonWriter produces with the exact expected text, and reads
 * hand-written charts back through ChartJsonFileReader. Both directions use the same file in a
 * folder of the test. They are not mirror images: the writer nests the song inside an object
 * called "song", while the reader takes only the flat form and refuses what the writer made.
 */
#include "game/chart/ChartJsonFile.h"

#include "tests/engine/base/TestFolder.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace rvx;

namespace {

class ChartFile : public testing::Test {
protected:
    ChartFile()
    {
        chart.song = "test";
        chart.player1 = "bf";
        chart.player2 = "gf";
        chart.needsVoices = true;
        chart.speed = 1.5f;
        Note section;
        section.lengthInSteps = 16;
        section.bpm = 120;
        section.mustHitSection = true;
        section.sectionNotes.Add({1000.7, 1, 0});
        chart.notes = {section};
    }

    // Returns the content of the file after the attempt to write, or the reason why it can't be
    // read. If the writer refuses the chart, this is the text from the time before.
    std::string Written()
    {
        ChartJsonWriter(chart).Write(path);
        auto text = ReadFile(path);
        return text ? *text : text.Message();
    }
    Result<ChartJsonFileReader> Read(std::string_view text)
    {
        EXPECT_TRUE(WriteFile(path, text));
        auto job = ChartJsonFileReader::LoadAsync(path);
        // The file is loaded as background work, which must be finished before the result is
        // taken.
        FinishAllWork();
        return job.Get();
    }

    TestFolder folder;
    std::string path = folder / "chart.json";
    ChartJsonFileReader chart;
};

} // namespace

TEST_F(ChartFile, IsWrittenWithoutABlank)
{
    const std::string first =
        R"({"lengthInSteps":16,"bpm":120,"changeBPM":false,"mustHitSection":true,"typeOfSection":0,)";
    // The chart has one section but the list has two: a copy without notes comes first. The time
    // 1000.7 is written as 1000.
    const std::string sections = "[" + first + R"("sectionNotes":[]},)" + first + R"("sectionNotes":[[1000,1,0]]}])";
    // The list of sections appears twice, inside "song" and next to it, while "sections" counts
    // only the one of the chart.
    EXPECT_EQ(Written(),
              R"({"song":{"song":"test","player1":"bf","player2":"gf","needsVoices":true,"sectionLengths":[],)"
              R"("sections":1,"notes":)" +
                  sections + R"(,"bpm":120,"speed":1.5},"notes":)" + sections + "}");

    // The blank between the words is dropped, whereas quotes and the line break are kept in
    // escaped form.
    chart.song = "My \"new\"\nsong";
    chart.speed = 2;
    // Fractions are cut off and not rounded: 15.9 becomes 15, and in the note -0.5 and 0.04 become
    // 0. The speed keeps its decimal point, so 2 is written as 2.0.
    chart.notes[0].lengthInSteps = 15.9;
    chart.notes[0].sectionNotes.entries = {{-0.5, 2, 0.04}};
    std::string text = Written();
    for (const char* part :
         {R"({"song":"My\"new\"\nsong",)", R"("speed":2.0})", R"({"lengthInSteps":15,)", "[[0,2,0]]"})
        EXPECT_NE(text.find(part), text.npos) << part << "\nis missing in\n" << text;
}

TEST_F(ChartFile, StaysWhenItCannotBeWritten)
{
    std::string before = Written();
    // This time is far beyond the largest 32-bit number, 2147483647. The writer must refuse it and
    // leave the earlier file untouched, and likewise for a chart without sections.
    chart.notes[0].sectionNotes.entries[0].time = 1e10;
    EXPECT_EQ(Written(), before);
    chart.notes.clear();
    EXPECT_EQ(Written(), before);
}

TEST_F(ChartFile, ReadsFlatOnes)
{
    const std::string section =
        R"({"lengthInSteps":16,"bpm":120,"changeBPM":false,"mustHitSection":true,"typeOfSection":1,)";
    // A null character after the end of the text must not disturb the reader.
    auto flat = Read(R"({"song":"x","notes":[)" + section + R"("sectionNotes":[[1,2],[1.5,2,3,"tag"]]}]})" + '\0');
    ASSERT_TRUE(flat) << flat.Message();
    EXPECT_EQ(flat->song, "x");
    const Note& first = flat->notes.at(0);
    EXPECT_EQ(first.typeOfSection, 1);
    // The entry [1,2] has too few values and is left out without an error; the longer one is kept
    // in spite of its fourth value.
    ASSERT_EQ(first.sectionNotes.entries.size(), 1u);
    EXPECT_EQ(first.sectionNotes.entries[0].time, 1.5);
    EXPECT_EQ(Read(R"({"notes":[]})")->song, "");

    // Each text is paired with a part of the message it must cause. The first one is the writer's
    // own output, in which "song" is an object.
    const std::pair<std::string, const char*> wrong[] = {
        {Written(), "\"song\" is not a text"},
        {R"({"song":"x"})", "\"notes\" is not a list"},
        {R"({"notes":[{"lengthInSteps":16,"bpm":120,"changeBPM":false,"mustHitSection":true,"sectionNotes":[]}]})",
         "a section has no \"typeOfSection\""},
        {R"({"notes":[{"lengthInSteps":16,"bpm":"fast","changeBPM":false,"mustHitSection":true,"typeOfSection":0,)"
         R"("sectionNotes":[]}]})",
         "\"fast\" is not a number"},
        {R"({"notes":[)" + section + R"("sectionNotes":[[1,"left",0]]}]})", "\"left\" is not a number"},
        {R"({"notes":[)" + section + R"("sectionNotes":[5]}]})", "an entry of \"sectionNotes\" is not a list"},
        {R"({"notes":[)", "line 1"},
    };
    for (const auto& [text, message] : wrong) {
        auto read = Read(text);
        ASSERT_FALSE(read) << text;
        EXPECT_NE(read.Message().find(message), std::string::npos) << read.Message();
    }
    auto missing = ChartJsonFileReader::LoadAsync(folder / "nothing.json");
    FinishAllWork();
    EXPECT_EQ(missing.Get().Message(), "File not found");
}

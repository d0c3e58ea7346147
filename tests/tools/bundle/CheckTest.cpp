/*
 * Checks what CheckBundle says about packed songs. A table holds small songs, each with one oddity
 * or none: the loop writes the files of a case to a folder of its own, packs them into an archive
 * next to it, and compares both the returned value and the log. The two are separate results,
 * since a bundle can pass and still get a remark.
 */
#include "tools/bundle/Check.h"

#include "engine/base/Files.h"
#include "engine/scene/Archive.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"

using namespace engine;
using namespace test;

namespace {

/// Returns a chart with a note in this lane of a section of the player or of the opponent.
std::string Chart(int lane, bool isPlayers)
{
    // The braces of the JSON are doubled for fmt. The places are filled in the order of the text,
    // side before lane: Chart(5, false) gives a note at 500 ms in lane 5 of a section with
    // mustHitSection false.
    return fmt::format(R"({{"song":{{"bpm":120,"notes":[{{"mustHitSection":{},"sectionNotes":[[500,{},0]]}}]}}}})",
                       isPlayers, lane);
}

class BundleCheck : public WorldTest {
protected:
    TestFolder folder;
};

} // namespace

TEST_F(BundleCheck, TellsWhatAPlayerWouldMiss)
{
    const std::string song = "+MapData  noteDatas=[chart]", talk = "Talk  from=/play/talk/Bram\n        +Dialog  "
                                                                   "dialogTextId=talk/song/before";
    // The text of more serves two purposes: as more.json for the events and as the conversation
    // before.txt. Missing notes for the player and broken event JSON fail the check, while unknown
    // events, singers, faces and speakers only give a message. With the mapping, lane 5 belongs to
    // the other side of its section.
    const struct {
        std::string stage, chart, more;
        bool isPacked;
        std::string message;
    } cases[] = {
        {song, Chart(0, true), "", true, ""},
        {"", Chart(0, true), "", false,
         "maps/song.template: the song has no notes: name its charts in the noteDatas of MapData"},
        {song, Chart(0, false), "", false, "The chart chart has no notes for the player, so the song is always lost"},
        {song, Chart(-1, true), "", false, "The chart chart has no notes\n"},
        {song + "  noteMappingData={NoteMappingData}", Chart(5, true), "", false,
         "The chart chart has no notes for the player, so the song is always lost"},
        {song + "  noteMappingData={NoteMappingData}", Chart(5, false), "", true, ""},
        {song + "\n    +DataEventHandler  asset=chart", Chart(0, true), "", true, ""},
        {song + "\n    +DataEventHandler  eventJsonV2=more", Chart(0, true), R"({"song":)", false,
         "Events of more: line 1, column "},
        {song + "\n    +DataEventHandler  eventJsonV2=more", Chart(0, true),
         R"({"song":{"events":[[2500,[["Blink","",""]]],[3000,[["Blink","",""]]]]}})", true,
         "Events of more: nothing happens at \"Blink\" (2.5 s): neither the stage nor the game knows it"},
        {song + "\n    +DataEventHandler  eventJsonV2=more", Chart(0, true),
         R"({"song":{"events":[[2500,[["Change Character","gf","juno"]]],[3000,[["Change Character","gf","pip"]]]]}})",
         true, "Events of more: \"Change Character\" (3 s): the stage has no singer \"pip\" for the role \"gf\""},
        {song + "\n    +DataEventHandler  listNoteEvents=[{eventType=DATA_MUSIC_TRIGGER triggerType=Change_Character "
                "eventName=Change mappingEventData1=dad mappingEventData2=odette curBeats=[8]}]",
         Chart(0, true), "", true,
         "Events of maps/song.template: \"Change\" (beat 8): the stage has no singer \"odette\" for the role \"dad\""},
        {song + "\n    " + talk, Chart(0, true), ":bf:happy:Hello!\n:bram:hapy:Hello?", true,
         "The conversation maps/talk/song/before: bram has no face \"hapy\", did you mean \"happy\"?"},
        {song + "\n    " + talk, Chart(0, true), ":bf:happy:Hello!\n:odette:happy:Hello?", true,
         "The conversation maps/talk/song/before: the dialog box has no speaker \"odette\""},
    };
    int number = 0;
    for (const auto& [stage, chart, more, isPacked, message] : cases) {
        // A new number for each case keeps files of the last one out of the archive.
        const std::string files = folder / std::to_string(++number);
        ASSERT_TRUE(WriteFile(files + "/maps/song.template", "Song  from=/maps/with/bram\n    " + stage + "\n"));
        ASSERT_TRUE(WriteFile(files + "/chart.json", chart));
        ASSERT_TRUE(WriteFile(files + "/more.json", more));
        ASSERT_TRUE(WriteFile(files + "/maps/talk/song/before.txt", more));
        ASSERT_TRUE(WriteArchive(files, "song", files + ".bundle"));
        testing::internal::CaptureStderr(); // the check itself listens to the log
        // EXPECT and not ASSERT, because leaving the test here would leave stderr captured.
        EXPECT_EQ(CheckBundle(files + ".bundle"), isPacked) << message;
        const std::string log = testing::internal::GetCapturedStderr();
        // A message has a colon and a space in it, so for an empty one the log must not contain
        // these.
        EXPECT_TRUE(message.empty() ? log.find(": ") == log.npos : log.find(message) != log.npos) << message << "\n"
                                                                                                  << log;
    }
}

// Events of a song, read from charts, event files and scripts.
#include "game/chart/events/AutoEventMapping.h"
#include "game/chart/events/EventImport.h"
#include "game/chart/events/LuaEventScriptConverter.h"
#include "tests/engine/scene/Parts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;
using namespace rvx;
using namespace test;
using testing::HasSubstr;

namespace {

// Writes one line for each event: its time, id and tag, then the name and three values. A step is
// preferred to a beat, and the time in seconds is used only if neither is set, as in "2.5/-1
// Change Character|...".
std::string Show(const std::vector<NoteEventData>& events)
{
    std::string text;
    for (const NoteEventData& event : events)
        text += fmt::format("{}{}/{} {}|{}|{}|{}|{}\n",
                            event.curStep >= 0   ? "step "
                            : event.curBeat >= 0 ? "beat "
                                                 : "",
                            event.curStep >= 0   ? float(event.curStep)
                            : event.curBeat >= 0 ? float(event.curBeat)
                                                 : event.startTime,
                            event.id, event.tag, event.eventName, event.eventData1, event.eventData2, event.eventData3);
    return text;
}

std::string Script(const std::string& script) { return Show(LuaEventScriptConverter({}).Convert(script)); }

/// Returns the steps ("s4") or beats ("b16") for which a condition is true.
std::string When(const std::string& condition)
{
    // A call is added under the condition because a condition alone yields no event. The count
    // that isn't in use is negative, so the larger of the two is the one wanted.
    std::string text;
    for (const NoteEventData& event : LuaEventScriptConverter({}).Convert(condition + "\n act()"))
        text += fmt::format("{}{} ", event.curStep >= 0 ? "s" : "b", std::max(event.curStep, event.curBeat));
    return text;
}

} // namespace

TEST(SongEvents, StretchesOfTempoGiveTheTime)
{
    // The first stretch has 64 steps in 8 seconds, the second runs at half that pace, 4 steps a
    // second.
    BPMInfo fast(0, 8, 120, 120), slow(8, 40, 120, 60);
    fast.curStepAtEndTime = slow.curStepAtStartTime = 64;
    fast.curBeatAtEndTime = slow.curBeatAtStartTime = 16;
    slow.curStepAtEndTime = 128;
    slow.curBeatAtEndTime = 32;
    const std::vector<BPMInfo> tempo{fast, slow};
    EXPECT_EQ(TimeOfStep(tempo, 64), 8);
    // 6 steps into the slow stretch: 8 + 6 / 4 = 9.5.
    EXPECT_EQ(TimeOfStep(tempo, 70), 9.5f);
    // Step 200 lies behind the last stretch, which ends at 128. The result is then counted from
    // the start of the song at 120 beats a minute, 8 steps a second: 200 / 8 = 25.
    EXPECT_EQ(TimeOfStep(tempo, 200), 25);
    EXPECT_EQ(TimeOfBeat(tempo, 16), 8);
    // Without any stretches there is no time to give, and -1 says so.
    EXPECT_EQ(TimeOfBeat({}, 16), -1);
    EXPECT_EQ(NoteEventData({}, -1, 16, tempo).startTime, 8);
}

TEST(SongEvents, ChartsAndFilesOfEventsAreRead)
{
    LogLines log;
    // Contains an entry that is no section, an event that is no list, and a time given as text.
    // The first two are reported and left out, counted from 1, and the rest is still read. Times
    // are in milliseconds, so 2500 becomes 2.5.
    const TextAsset chart{"chart", R"({"song":{"notes":[{"sectionNotes":[]},7,{"mustHitSection":true,"sectionNotes":[
        [2500,-1,"Change Character","left","right"],{},["500",2,0.5]]}]}})"};
    EXPECT_EQ(Show(EventsOfChart(chart, false)), "2.5/-1 Change Character|Change Character|left|right|\n"
                                                 "0.5/2 0.5|0.5|||\n");
    EXPECT_THAT(log.Take(), testing::AllOf(HasSubstr("section 2: expected an object"),
                                           HasSubstr("section 3, event 2: expected a list")));
    // With the second argument true, the tag also takes in the first two values, which keeps
    // events of the same name apart.
    EXPECT_EQ(Show(EventsOfChart(chart, true)), "2.5/-1 Change Character-left-right|Change Character|left|right|\n"
                                                "0.5/2 0.5--|0.5|||\n");

    // One time can carry several events. The third value is kept with its quotes but doesn't enter
    // the tag, and a time with null instead of a list yields nothing.
    EXPECT_EQ(Show(EventsOfFile({"file", R"({"song":{"events":[[1000,[["Zoom",1,"2","x"],["Hey"]]],[0,null]]}})"})),
              "1/-1 Zoom-1-2|Zoom|1|2|\"x\"\n"
              "1/-1 Hey--|Hey|||\n");
    EXPECT_EQ(Show(EventsOfFile({"broken", "{"})), "");
    EXPECT_THAT(log.Take(), HasSubstr("Events of broken: line 1"));
}

TEST(SongEvents, ConditionsTellWhen)
{
    LogLines log;
    // A beat has 4 steps, so step 64 is reported as beat 16.
    EXPECT_EQ(When("if curStep == 64 then"), "b16 ");
    // A beat that is named twice gives one event.
    EXPECT_EQ(When("if curBeat == 16 or curBeat == 32 or curBeat == 16 then"), "b16 b32 ");
    EXPECT_EQ(When("if curStep >= 4 and curStep < 7 then"), "s4 s5 s6 ");
    EXPECT_EQ(When("if curBeat > 4 and curBeat <= 6 then"), "b5 b6 ");
    // A range that contains nothing is valid, so it yields no events and no message.
    EXPECT_EQ(When("if curBeat > 10 and curBeat < 5 then"), "");
    EXPECT_EQ(log.Take(), "");
    // Conditions that can't be turned into a limited list of steps or beats: no upper end, an
    // unknown operand, a number too large, or a broken form. Each must be reported with its line
    // and yield nothing.
    for (const char* condition :
         {"if curStep % 16 == 0 then", "if curStep >= 64 then", "if curBeat == 16 and lucky then",
          "if curStep == 99999999999 then", "if curBeat == 4", "if curBeat == then"}) {
        EXPECT_EQ(When(condition), "");
        EXPECT_THAT(log.Take(), HasSubstr("line 1")) << condition;
    }
    // A huge range is cut off at LastStep. As it begins with step 0, there is one event more than
    // that number.
    EXPECT_EQ(LuaEventScriptConverter({}).Convert("if curStep >= 0 and curStep < 2000000000 then\nact()").size(),
              size_t(LuaEventScriptConverter::LastStep) + 1);
}

TEST(SongEvents, CallsTellWhat)
{
    // `event` is the expected tag, name and three values. Quotes are removed from the values, but
    // a blank after a comma stays, as in " 0.015".
    struct {
        const char *line, *event;
    } const cases[] = {
        {"cameraShake('game', 0.015, 0.5)", "Screen Shake- 0.015- 0.5|Screen Shake| 0.015| 0.5|"},
        {"setTextString('words', \"Hey\")", "makeLuaText-words- Hey|Lyric|words| Hey|"},
        {"makeLuaText('sung','Oh',0)", "makeLuaText-Oh|Lyric|sung|Oh|0"},
        {"makeLuaText('line','Oh')", "makeLuaText-Oh|Lyric||Oh|"},
        {"doTweenZoom('z', 'camGame', 1.2, 2)", "doTweenZoom- camGame- 1.2|Set Cam Zoom| 1.2| 2|"},
        {"doTweenZoom('z','camHUD',1.2,2)", "doTweenZoom('z','camHUD',1.2,2)|doTweenZoom|camHUD|1.2|2"},
        {"triggerEvent('Change Character', 'dad', 'pip')", "Change Character- dad- pip|Change Character|dad|pip|"},
        {"triggerEvent('Add Camera Zoom','0.02')", "triggerEvent('Add Camera Zoom','0.02')|Add Camera Zoom|0.02||"},
        {"other(1,2)", "other(1,2)|other|1|2|"},
    };
    for (const auto& [line, event] : cases)
        EXPECT_EQ(Script(fmt::format("if curBeat == 8 then\n\t{}\nend", line)), fmt::format("beat 8/-1 {}\n", event));
}

TEST(SongEvents, TheStartOfTheSongComesOnce)
{
    const std::string start = "function onSongStart()\n\tgo(1)\nend\n", event = "step 0/-1 go(1)|go|1||\n";
    EXPECT_EQ(Script(start), event);
    // Later conditions with nothing under them must not repeat the event of the start.
    EXPECT_EQ(Script(start + "if curStep >= 4 and curStep < 5 then\nend\nif curBeat == 4 then\nend"), event);
    LogLines log;
    EXPECT_EQ(Script("\n\nif curBeat == 4 then\ncameraShake(1)\ngo(1)"), "beat 4/-1 go(1)|go|1||\n");
    EXPECT_THAT(log.Take(), HasSubstr("line 4: 3 arguments were expected: cameraShake(1)"));
}

TEST(SongEvents, CommentsAndOtherFunctionsAreNoCalls)
{
    LogLines log;
    // The "--" inside quotes belongs to the value, while the same characters outside begin a
    // comment. The brackets of a function's head must not be taken for a call.
    EXPECT_EQ(Script("-- if curBeat == 2 then (early)\n--[[ if curBeat == 3 then\nno(1) ]]\n"
                     "function onBeatHit()\n\tif curBeat == 4 then\n\t\tgo('--', 1) -- now (at last)\n\tend\nend\n"
                     "function onStepHit()\nend\nlocal function other(a)\nend"),
              "beat 4/-1 go('--', 1)|go|--| 1|\n");
    EXPECT_EQ(log.Take(), "");
}

TEST(SongEvents, ThereIsAnEndToThem)
{
    LogLines log;
    std::string script = "if curStep >= 0 and curStep < 20000 then\n";
    for (int i = 0; i < 1000; ++i)
        script += "go(1)\n";
    EXPECT_EQ(LuaEventScriptConverter({}).Convert(script).size(), 20'000u);
    EXPECT_EQ(log.Take(),
              "Events of script: line 3: too many events for one song, so later ones are missing too: go(1) "
              "(left out)\n");
}

TEST(SongEvents, AnItemFollowsFromAnEvent)
{
    // Blanks around a value and quotes are removed on the way to the item: " 1.2 " becomes 1.2.
    const NoteEventItem zoom(NoteEventData({-1, "tag", "Set Cam Zoom", " 1.2 ", "", "\"OutQuad\"", true}, 2.5f));
    EXPECT_EQ(zoom.ToString(),
              "name = tag - eventType = DATA_MUSIC_TRIGGER - noteID = -1 - noteTag = tag - eventName = Set Cam Zoom - "
              "mappingEventData1 = 1.2 - mappingEventData2 =  - mappingEventData3 = OutQuad - mustHitSection = True - "
              "triggerType = Set_Cam_Zoom - ignoreGenerateNote = False - startTimes = 2.5");
    NoteEventItem item;
    // Steps are kept sorted and without duplicates, and 0 is not taken in.
    for (int step : {3, 1, 2, 1, 0})
        item.AddCurStep(step);
    EXPECT_THAT(item.curSteps, testing::ElementsAre(1, 2, 3));
}

TEST(SongEvents, ScriptsShakeAsLongAndAsHardAsTheySay)
{
    // The two forms give the numbers in opposite order. Both must arrive as the length first and
    // the strength second, "0.5,0.1".
    for (const char* call : {"cameraShake('game', 0.1, 0.5)", "triggerEvent('Screen Shake', '0.5, 0.1', '')"}) {
        const auto events = LuaEventScriptConverter({}).Convert(fmt::format("if curBeat == 8 then\n{}", call));
        ASSERT_EQ(events.size(), 1u);
        EXPECT_EQ(NoteEventItem(events[0]).mappingEventData1, "0.5,0.1") << call;
    }
}

TEST(SongEvents, OneEventBecomesSeveral)
{
    auto source = std::make_shared<NoteEventItem>(), pattern = std::make_shared<NoteEventItem>();
    source->eventName = "Drop";
    // This value itself looks like a placeholder. It must not be replaced again once it has been
    // inserted.
    source->mappingEventData1 = "a$2";
    source->mappingEventData2 = "b";
    pattern->eventName = "Shake";
    AutoEventMapping mapping;
    mapping.autoEvents = {{"Drop", {pattern}}, {"Rise", {pattern}}};
    struct {
        const char *pattern, *value;
    } const cases[] = {{"", "a$2"},   {"x", "x"},      {"<$2>$1", "<b>$1"}, {"$12", "a$22"},
                       {"$4", "a$2"}, {"$x$1", "a$2"}, {"end$", "a$2"}};
    for (const auto& [text, value] : cases) {
        pattern->mappingEventData1 = text;
        const std::vector<NoteEventItemRef> items = mapping.GetMappingNotes(source);
        ASSERT_EQ(items.size(), 1u);
        // The tag joins the name and the three values with underscores; the third value is empty,
        // hence the one at the end.
        EXPECT_EQ(items[0]->noteTag, fmt::format("Shake_{}_b_", value)) << text;
    }
    // No mapping is listed under the name "Shake", so this event yields nothing.
    EXPECT_TRUE(mapping.GetMappingNotes(pattern).empty());
}

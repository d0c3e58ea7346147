/*
 * Runs short charts through LevelData and checks which lane, side and tag the rules of
 * NoteMappingData give to each note. Play wraps the entries in a chart with one section and loads
 * it, and Notes turns the result into text such as "4op ". The fixture and the stage share one set
 * of rules, so a change to `rules` takes effect at the next Play or ProcessData.
 */
#include "tests/game/stage/TestPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// Builds a rule that turns lane `id` with `tag` into `newId` with `newTag`. All as `newId` keeps
// the lane. A `newSide` of 1 gives the note to the opponent, -1 leaves it out, and the default 0
// keeps the side.
std::shared_ptr<NoteMappingItem> Rule(int id, std::string tag, int newId, std::string newTag, int side = 0,
                                      int newSide = 0)
{
    auto rule = std::make_shared<NoteMappingItem>();
    rule->id = id;
    rule->tag = std::move(tag);
    rule->mappingId = newId;
    rule->mappingTag = std::move(newTag);
    rule->noteType = side;
    rule->mappingNoteType = newSide;
    return rule;
}

constexpr int All = NoteMappingData::ID_FOR_ALL_NOTE;

class Mapping : public PlayTest {
protected:
    Mapping()
    {
        choices.difficulty = Difficulty::hard;
        stage = CreateObject("Stage")->Add<MapData>();
        stage->noteMappingData = rules;
    }

    // Each call creates a new LevelData, so notes of an earlier call don't mix with these. The
    // side becomes "mustHitSection" of the only section.
    Ref<LevelData> Play(const std::string& entries, bool isPlayerSide = true)
    {
        data = CreateObject("Clock")->Add<LevelData>();
        stage->noteDatas = {std::make_shared<TextAsset>(TextAsset{
            "chart", fmt::format(R"({{"song":{{"bpm":100,"notes":[{{"mustHitSection":{},"sectionNotes":[{}]}}]}}}})",
                                 isPlayerSide, entries)})};
        data->Init("any", stage);
        return data;
    }
    // Writes lane, side and tag of each note, with "!" after one that is left out: "0me! " is a
    // skipped note of the player in lane 0.
    std::string Notes() const
    {
        std::string text;
        for (const BoxRef& note : data->boxes)
            text += fmt::format("{}{}{}{} ", note->note_id, note->mustHitSection ? "me" : "op", note->note_tag,
                                note->isSkip ? "!" : "");
        return text;
    }

    std::shared_ptr<NoteMappingData> rules = std::make_shared<NoteMappingData>();
    Ref<MapData> stage;
    Ref<LevelData> data;
};

} // namespace

TEST_F(Mapping, LanesFourToSevenBelongToTheOtherSide)
{
    const std::string notes = "[0,3,0],[1,4,0],[2,7,0],[3,8,0]";
    Play(notes);
    // The lanes next to the range, 3 and 8, stay with the side of the section, while both of its
    // ends, 4 and 7, change over.
    EXPECT_EQ(Notes(), "3me 4op 7op 8me ");
    Play(notes, false);
    EXPECT_EQ(Notes(), "3op 4me 7me 8op ");
    rules->isConvertBfToOpId4_7 = false;
    Play(notes);
    EXPECT_EQ(Notes(), "3me 4me 7me 8me ");
    // Without any rules the lanes are not converted either.
    stage->noteMappingData = nullptr;
    Play(notes, false);
    EXPECT_EQ(Notes(), "3op 4op 7op 8op ");
}

TEST_F(Mapping, TheFirstRuleThatFitsWins)
{
    rules->list = {
        // The first rule wins, although the second one names the exact lane.
        Rule(All, "x", 9, "x"),     Rule(3, "x", 4, "x"),
        Rule(1, "", All, "", 2, 1), Rule(2, "Alt", 0, "", 0, -1), // moves notes to the opponent; leaves notes out
        Rule(0, "", 5, "", 3),                                    // matches neither side
    };
    // The tag "alt" doesn't fit the rule for "Alt", so case matters and that note stays as it is.
    // The one with "Alt" goes to lane 0 and is left out.
    Play(R"([0,3,0,"x"],[1,1,0],[2,2,0,"alt"],[3,2,0,"Alt"],[4,0,0])");
    EXPECT_EQ(Notes(), "9mex 1op 2mealt 0me! 0me ");
    EXPECT_EQ(data->boxes[0]->mappingItem, rules->list[0]);
    EXPECT_TRUE(data->boxes[0]->isMapped && !data->boxes[4]->isMapped);
    // The original notes keep their lanes, here 3 where the mapped note has 9.
    EXPECT_EQ(data->boxesOriginal[0]->note_id, 3);
}

TEST_F(Mapping, RulesAddedDuringTheSongWinAndLeaveWhatIsPlayed)
{
    rules->list = {Rule(0, "", 5, ""), Rule(1, "", 1, "", 0, -1)};
    Play("[0,0,0],[1,0,0],[2,1,0]");
    // Marks the first note as already brought into play. It keeps lane 5 and gets no tag from the
    // rules added below.
    data->boxes[0]->isGenerate = true;

    NoteMappingData added;
    // Contains an empty entry, which must be skipped, and is merged twice, which must not double
    // the two rules.
    added.list = {Rule(0, "", All, "new"), nullptr, Rule(1, "", All, "", 0, 2)};
    rules->MergeRuntime(added);
    rules->MergeRuntime(added);
    EXPECT_EQ(rules->listRuntime.size(), 2u);
    // The second note is still found by its original lane 0, although it was moved to 5. It keeps
    // 5 and receives the tag "new".
    data->ProcessData();
    EXPECT_EQ(Notes(), "5me 5menew 1me! ")
        << "new rules must keep the lane that earlier rules chose, and notes that were left out must stay out";

    // Added rules last for one song: the start of the stage clears them.
    stage->OnStarted();
    EXPECT_TRUE(rules->listRuntime.empty());
}

TEST_F(Mapping, TemplatesOfNotes)
{
    auto looks = std::make_shared<NoteMappingTemplate>();
    looks->id = All;
    looks->tag = "hurt";
    looks->noteTemplate = CreateObject("Short");
    looks->noteTemplateLong = CreateObject("Long");
    looks->noteType = 2;
    rules->listNoteTemplate = {looks};
    // The third argument is the player's side, which a `noteType` of 2 demands, and the fourth
    // asks for a long note.
    EXPECT_EQ(rules->GetNoteTemplate(3, "hurt", true, true)->name, "Long");
    looks->isShortNoteOnly = true;
    EXPECT_EQ(rules->GetNoteTemplate(3, "hurt", true, true)->name, "Short");
    EXPECT_FALSE(rules->GetNoteTemplate(3, "hurt", false, true));
    EXPECT_FALSE(rules->GetNoteTemplate(3, "", true, false));
    rules->dataOffsetTime = 40;
    EXPECT_EQ(stage->DataOffsetTime(), 40);
}

/*
 * Follows a beatmap from its text to playable notes. BeatmapReading writes a text to map.osu and
 * checks what OsuBeatmapFile takes from it, ignores or refuses, and BeatmapNotes sends such a file
 * on through ConvertedBeatMap, which gives the notes their keys and end times. Both write to the
 * same name again and again, so a read sees the latest text. The last tests need no file: they
 * search timing points built by hand, switch notes on and off, and check the decimal numbers.
 */
#include "tests/tools/beatmaps/Beatmaps.h"
#include "tools/beatmaps/ConvertedBeatMap.h"
#include "tools/beatmaps/OsuFileParser.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace rvx::beatmaps;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class BeatmapReading : public BeatmapTest {
protected:
    OsuBeatmapFile Read(const std::string& text, bool loadHitObjects = true)
    {
        return OsuBeatmapFile(Write("map.osu", text), loadHitObjects);
    }
    /// Reads the line of a hit object. The file has a timing point at 0 and an inherited one at 50.
    HitObjectRef ReadObject(const std::string& line)
    {
        const OsuBeatmapFile file = Read("[TimingPoints]\n0,500,4,1,0,100,1,0\n50,-50\n[HitObjects]\n" + line);
        // The reference shares the object, so it outlives the file. A line that gives no object
        // comes back as null.
        return file.HitObjects.empty() ? nullptr : file.HitObjects.front();
    }
    BeatmapSliderObject ReadSlider(const std::string& line)
    {
        // Returns a copy, because the reference from ReadObject is gone after this statement. The
        // cast throws if the line gave another kind of object.
        return dynamic_cast<const BeatmapSliderObject&>(*ReadObject(line));
    }
    std::string Problem(const std::string& text, bool loadHitObjects = true)
    {
        try {
            Read(text, loadHitObjects);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }
};

} // namespace

TEST_F(BeatmapReading, TakesKeysWithTheirValues)
{
    const OsuBeatmapFile file = Read("\xEF\xBB\xBFosu file format v14\r\n[General]\r\nAudioFilename: a song.mp3 \r\n"
                                     "AudioLeadIn: 1.5\rCountdown: 1\nPreviewTime: 5000\n[Metadata]\nTitle:Re:Zero\n"
                                     "Tags:Rock  Anime\n[Difficulty]\nSliderMultiplier:1,4\nOverallDifficulty: 7.5\n"
                                     "[Difficulty] \nOverallDifficulty: 9\n");
    EXPECT_EQ(file.FormatVersion, "14");
    EXPECT_EQ(file.AudioFileName, "a song.mp3");
    // 1.5 is no whole number, so the lead-in stays 0. In the same way, 1,4 with its comma gives no
    // multiplier below.
    EXPECT_EQ(file.AudioLeadIn, 0);
    EXPECT_EQ(file.Title, "Re:Zero");
    // Tags are split at single spaces, so the two spaces leave an empty tag, which Describe counts
    // too.
    EXPECT_THAT(file.Tags, ElementsAre("rock", "", "anime"));
    EXPECT_EQ(file.SliderMultiplier, 0);
    // The second heading ends in a space, and the 9 under it isn't taken.
    EXPECT_EQ(file.OverallDifficulty, 7.5f);
    const std::string text = file.Describe();
    for (const char* line : {"PreviewTime: 0\nCountdown: False\nSampleSet: \n", "Title: Re:Zero\n", "Tags: 3\n"})
        EXPECT_THAT(text, HasSubstr(line));
    EXPECT_EQ(std::ranges::count(text, '\n'), 40);
}

TEST_F(BeatmapReading, TakesEventsAndTiming)
{
    const OsuBeatmapFile file =
        Read("[Events]\n0,0,\"bg.JPG\",0,0\n0,0,\"bg.jpeg\"\nVideo,-200,\"a.avi\"\n2,5000,3000\n"
             "[TimingPoints]\n1000,333.33\n1000,333.33,4,2,0,100\n2000,-50,4,2,1,100,0,1\n"
             "3000,1E+308,4,2,1,100,1,8\n");
    EXPECT_EQ(file.Background, "bg.JPG");
    EXPECT_EQ(file.Video, "a.avi");
    EXPECT_EQ(file.VideoStartUp, -200);
    ASSERT_EQ(file.Breaks.size(), 1u);
    // The break ends before it starts and is still kept, with 3000 - 5000 = -2000 ms.
    EXPECT_EQ(file.Breaks[0].Duration(), -2000);
    std::vector<std::string> points;
    for (const TimingPointRef& point : file.TimingPoints)
        points.push_back(
            fmt::format("{} {} {} {}", point->Offset, point->BeatLength, point->Uninherited, point->Effects));
    // With only two fields a point counts as inherited; with six, where the flag is absent too, as
    // uninherited. 1E+308 doesn't fit a float and becomes 1. An effect value of 8 doesn't set
    // Effects, but 1 does.
    EXPECT_THAT(points, ElementsAre("1000 333.33 false false", "1000 333.33 true false", "2000 -50 false true",
                                    "3000 1 true false"));
}

TEST_F(BeatmapReading, TakesHitObjectsOfEachKind)
{
    const BeatmapSliderObject slider = ReadSlider("256,192,1500,2,0,B|300:200|350:180|9,1,140.000001");
    EXPECT_EQ(slider.CurveType, SliderCurveType::BREZIER);
    // The last piece, 9, has no colon and so is no point.
    EXPECT_EQ(slider.CurvePoints.size(), 2u);
    EXPECT_EQ(slider.RepeatCount, 1);
    EXPECT_EQ(slider.PixelLength, 140);
    EXPECT_EQ(slider.TimingPoint->BeatLength, -50);
    // The length is cut to its first six digits, 123456.
    EXPECT_EQ(ReadSlider("0,0,0,2,0,L|1:1,1,1234567.5").PixelLength, 123456);
    EXPECT_EQ(ReadSlider("0,0,10,2,0").TimingPoint->BeatLength, 500);

    const BeatmapSliderObject held = ReadSlider("256,192,1000,128,0,2500:0:0:0:0:");
    EXPECT_EQ(held.CurveType, SliderCurveType::LONGNOTE);
    EXPECT_EQ(held.EndTime, 2500);
    EXPECT_EQ(ReadSlider("256,192,1000,128,0").CurveType, SliderCurveType::NONE);

    // 12 is 8 for a spinner plus 4 for a new combo.
    const HitObjectRef spinner = ReadObject("256,192,1000,12,0,3000");
    EXPECT_EQ(dynamic_cast<const BeatmapSpinnerObject&>(*spinner).EndTime, 3000);
    EXPECT_TRUE(spinner->NewCombo);
    // A type without a known bit and a line with too few fields are skipped without an error.
    EXPECT_EQ(ReadObject("256,192,1000,0,0"), nullptr);
    EXPECT_EQ(ReadObject("256,192,1000,1"), nullptr);
    EXPECT_EQ(BeatmapSliderObject::ParseCurveType(" P "), SliderCurveType::PASSTHROUGH);
    EXPECT_EQ(BeatmapSliderObject::ParseCurveType("bl"), SliderCurveType::NONE);
}

TEST_F(BeatmapReading, TellsWhichLineIsWrong)
{
    EXPECT_THAT(Problem("[General]\n\nMode 3\n"), HasSubstr("line 3: a key without a value"));
    EXPECT_THAT(Problem("[TimingPoints]\n5\n"), HasSubstr("line 2"));
    EXPECT_THAT(Problem("[TimingPoints]\n5,300,4,1\n"), HasSubstr("line 2"));
    EXPECT_THAT(Problem("[HitObjects]\n1,1,1,1,0\n"), HasSubstr("no timing points"));
    EXPECT_EQ(Problem("[HitObjects]\n1,1,1,1,0\n", false), "");
    for (const char* note : {"1,1,soon,1,0", "1,1,,1,0", "1,1,5.5,1,0", "1,1,9000000000,1,0", "1,1,1,128,0,late:0:0",
                             "1,1,1,8,0,-", "1,1,1,12,0,"})
        EXPECT_THAT(Problem(fmt::format("[TimingPoints]\n0,500\n[HitObjects]\n1,1, 7 ,1,0\n{}\n", note)),
                    HasSubstr("line 5: "))
            << note;
    EXPECT_THROW(OsuBeatmapFile(folder / "none.osu", true), std::runtime_error);
    std::string endless = "[TimingPoints]\n";
    // Runs up to and including the limit, which makes one point too many.
    for (size_t i = 0; i <= OsuFileParser::MostObjects; ++i)
        endless += "0,1\n";
    EXPECT_THAT(Problem(endless), HasSubstr("more than 20000 timing points"));
}

// The notes that are made from hit objects

namespace {

class BeatmapNotes : public BeatmapTest {
protected:
    std::shared_ptr<ConvertedBeatMap> Convert(const std::string& objects, const std::string& head = "")
    {
        const std::string timing = "[TimingPoints]\n0,500,4,1,0,100,1,0\n5000,-50,4,1,0,100,0,0\n";
        return ConvertedBeatMap::FromFile(Write("map.osu", head + timing + "[HitObjects]\n" + objects), true);
    }
    std::string Keys(const ubeatBeatMap& beatmap)
    {
        std::string keys;
        for (const NoteRef& note : beatmap.HitObjects)
            keys += char(note->Key);
        return keys;
    }
};

// With this source, a note's key follows from its place. Without it, keys are drawn, and only
// their range and their neighbours can be checked.
constexpr const char* ByHand = "[Metadata]\nSource:ubeat\n";

} // namespace

TEST_F(BeatmapNotes, HaveTheKeysOfTheirPlaces)
{
    EXPECT_EQ(Keys(*Convert("100,100,0,1,0\n300,200,1000,1,0\n500,350,2000,1,0\n426,100,3000,1,0\n", ByHand)), "gece");

    // In a quick row, the third note gets another key. Two notes keep theirs
    const std::string row = Keys(*Convert("100,100,0,1,0\n100,100,100,1,0\n100,100,200,1,0\n", ByHand));
    EXPECT_EQ(row.substr(0, 2), "gg");
    EXPECT_NE(row[2], 'g');
    // Steps of 150 ms are not quick, while steps of 100 ms are.
    EXPECT_EQ(Keys(*Convert("100,100,0,1,0\n100,100,150,1,0\n100,100,300,1,0\n", ByHand)), "ggg");

    std::string many;
    for (int i = 0; i < 100; ++i)
        many += fmt::format("100,100,{},1,0\n", i * 400);
    const std::string drawn = Keys(*Convert(many));
    EXPECT_EQ(drawn.find_first_not_of("abcdefghi"), drawn.npos);
    EXPECT_EQ(std::ranges::adjacent_find(drawn), drawn.end());
}

TEST_F(BeatmapNotes, LastAsLongAsTheyShould)
{
    // A slider lasts length / (multiplier * 100) * beat * repeats. With a multiplier of 1.3 that
    // is 50.7 / 130 * 500 = 195 ms. At 6000 ms the beat is 500 / 2 = 250 ms.
    struct {
        const char *object, *multiplier;
        int end;
    } cases[] = {
        {"0,0,1000,2,0,L|9:9,1,100", "1", 1500},    {"0,0,1000,2,0,L|9:9,2,100", "1", 2000},
        {"0,0,1000,2,0,L|9:9,1,100", "0", 1500},   // 0 counts as 1
        {"0,0,6000,2,0,L|9:9,1,100", "1", 6250},   // there, a timing point doubles the speed
        {"0,0,1000,2,0,L|9:9,1,140", "1.4", 1500}, // with binary fractions, it would end a millisecond early
        {"0,0,1000,2,0,L|9:9,1,50.7", "1.3", 1195}, {"0,0,1000,128,0,2500:0:0", "1", 2500},
        {"0,0,1000,8,0,3000", "1", 3000},           {"0,0,1000,1,0", "1", 1000},
    };
    for (const auto& one : cases) {
        const auto beatmap = Convert(one.object, fmt::format("[Difficulty]\nSliderMultiplier:{}\n", one.multiplier));
        EXPECT_EQ(beatmap->HitObjects.at(0)->EndTime().Truncated(), one.end) << one.object << " " << one.multiplier;
    }
}

TEST_F(BeatmapNotes, StandInABeatmapWithMetadata)
{
    const auto beatmap = Convert("", "[General]\nMode:3\nAudioFilename:a.mp3\n");
    EXPECT_EQ(beatmap->Osu_Gamemode, BeatmapGameMode::Mania);
    EXPECT_EQ(beatmap->SongPath, "/a.mp3");
    EXPECT_EQ(beatmap->Background, "/");
    EXPECT_EQ(beatmap->HitObjects.size(), 1u); // an empty beatmap gets one note
    // BPM holds the length of a beat in milliseconds here, not beats a minute: the first timing
    // point has 500.
    EXPECT_EQ(beatmap->BPM, 500);
    EXPECT_EQ(Convert("0,0,9000,1,0\n0,0,4000,1,0")->BPM, 500) << "an inherited point has no tempo of its own";
    EXPECT_EQ(Convert("", "[General]\nMode:7\n")->Osu_Gamemode, BeatmapGameMode::Standard);
    // Without hit objects loaded, not even the one note is added. The file is the one that the
    // last Convert wrote.
    EXPECT_TRUE(ConvertedBeatMap::FromFile(folder / "map.osu", false)->HitObjects.empty());

    Write("map.osu", "osu file format vX\n[TimingPoints]\n0,500\n");
    EXPECT_THROW(ConvertedBeatMap::FromFile(folder / "map.osu", true), std::runtime_error);
    Write("map.osu", "[TimingPoints]\n0,0\n10,-100\n");
    EXPECT_THROW(ConvertedBeatMap::FromFile(folder / "map.osu", true), std::runtime_error);
}

TEST_F(BeatmapNotes, ComeFromFilesOfTheirOwnToo)
{
    const std::string head = R"({"approachRate":"5","artist":"A","creator":"C","songPath":"/a.mp3","version":"V",)"
                             R"("title":"T","background":"","HPDrain":4.5,"sleep":0,"overallDifficulty":5,"video":"",)"
                             R"("videoStartUp":0,"objects":)";
    // The objects are JSON inside a JSON string, hence the escaped quotes. The locations 97 and 98
    // are the character codes of a and b.
    const std::string notes = R"("[{\"type\":\"Hit\",\"start\":500,\"location\":97},)"
                              R"({\"type\":\"x\",\"start\":1000,\"end\":1500,\"length\":500,\"location\":98}]"})";
    const auto beatmap = ubeatBeatMap::FromFile(Write("map.json", head + notes));
    EXPECT_EQ(Keys(*beatmap), "ab");
    EXPECT_EQ(beatmap->HitObjects[0]->EndTime(), 500);
    EXPECT_EQ(dynamic_cast<BeatmapHoldNote&>(*beatmap->HitObjects[1]).Duration, 500);
    EXPECT_EQ(beatmap->GetTimingPointAt(0), nullptr);
    EXPECT_EQ(beatmap->CircleSize(), 3);
    EXPECT_THROW(ubeatBeatMap::FromFile(Write("map.json", "{}")), std::runtime_error);
    EXPECT_THROW(ubeatBeatMap::FromFile(Write("map.json", head + "\"[{}]\"}")), std::runtime_error);
}

TEST(BeatmapTiming, IsFoundByTime)
{
    ubeatBeatMap beatmap;
    // Only offset and length are given, so the point at 1200 is told as inherited by its negative
    // length.
    auto point = [](int offset, float length) {
        return std::make_shared<BeatmapTimingPoint>(BeatmapTimingPoint{.Offset = offset, .BeatLength = length});
    };
    beatmap.TimingPoints = {point(0, 400), point(1000, 500), point(1200, -50)};
    EXPECT_EQ(beatmap.GetTimingPointAt(1199)->Offset, 1000);
    EXPECT_EQ(beatmap.GetTimingPointAt(-10)->Offset, 0);
    EXPECT_EQ(beatmap.GetBaseTimingPoint(1500, false)->Offset, 1000);
    // With true, the search goes one base point further back, from 1000 to 0. Below, nothing is
    // before the point at 0, and a point with length -100 comes back.
    EXPECT_EQ(beatmap.GetBaseTimingPoint(1500, true)->Offset, 0);
    EXPECT_EQ(beatmap.GetBaseTimingPoint(0, true)->BeatLength, -100);
    // Searches forward: from 1100 it finds 1200, and from 1300 nothing is left.
    EXPECT_EQ(beatmap.FindInheritedTimingPoint(1100)->Offset, 1200);
    EXPECT_EQ(beatmap.FindInheritedTimingPoint(1300), nullptr);
}

TEST(BeatmapNote, IsActiveFromAPlaceOfTheSong)
{
    BeatmapHoldNote note;
    note.HoldFlagA = true;
    note.Deactivate();
    // Deactivating leaves HoldFlagA alone; activating clears it.
    EXPECT_TRUE(note.IsFinished && note.HoldFlagA);
    note.Activate(1200);
    EXPECT_TRUE(note.IsActive && !note.IsFinished && !note.HoldFlagA);
    EXPECT_EQ(note.ActivatedAt, 1200);
    note.Step(0, {});
    EXPECT_THROW(BeatmapTapNote().Step(0, {}), NotImplemented);
    EXPECT_THROW(note.GetPosition(), NotImplemented);
}

TEST(Decimal, CountsAsPeopleDo)
{
    EXPECT_EQ((Decimal(1000) / Decimal(333.33f) * 60).Rounded(), 180);
    EXPECT_EQ((Decimal(0.1f) * 3).Truncated(), 0);
    // As a float, 1.4 is a little less, and 100 times that would be cut to 139. Decimal takes the
    // short form 1.4.
    EXPECT_EQ((Decimal(1.4f) * 100).Truncated(), 140);
    // Halves go to the even neighbour: 2.5 to 2 and -3.5 to -4.
    EXPECT_EQ((Decimal(5) / 2).Rounded(), 2);
    EXPECT_EQ((Decimal(-7) / 2).Rounded(), -4);
    EXPECT_EQ(double(Decimal(-2.5f)), -2.5);
    // A third is cut after some digits, so three of them stay just below 1.
    EXPECT_GT(Decimal(1) / 3 * 3, Decimal(0.9999999f));
    EXPECT_LT(Decimal(1) / 3 * 3, 1);
    EXPECT_THROW(Decimal(1) / 0, std::exception);
    EXPECT_THROW(Decimal(3e38f), std::exception);
}

/*
 * Tests the way from an osu beatmap to a chart and on to a finished song folder. The fixture
 * writes a beatmap to map/a.osu in the test's folder, and the other helpers read that same path,
 * so WriteMap has to come before MakeChart. MakeChart hands back the chart and the hit sounds by
 * time, while Problem runs the whole of MakeSongFolder and turns an exception into text. Sound
 * files are written only where a test gets as far as the music.
 */
#include "engine/audio/AudioClip.h"
#include "engine/audio/WavWriter.h"
#include "engine/base/BuildFolders.h"
#include "engine/base/Json.h"
#include "tests/tools/beatmaps/Beatmaps.h"
#include "tools/beatmaps/BeatmapChartConverter.h"
#include "tools/beatmaps/SongFolder.h"

#include <cmath>
#include <filesystem>
#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;
using namespace rvx::beatmaps;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

namespace {

class BeatmapConverting : public BeatmapTest {
protected:
    // The head follows the AudioFilename line, so it can go on with keys of [General], such as
    // Mode:3, before it opens a section of its own. The usual timing point has 500 ms a beat,
    // which is 60000 / 500 = 120 bpm.
    void WriteMap(const std::string& objects, const std::string& head = "",
                  const std::string& timing = "0,500,4,2,1,99,1")
    {
        Write("map/a.osu", "osu file format v14\n[General]\nAudioFilename:music.wav\n" + head + "\n[TimingPoints]\n" +
                               timing + "\n[HitObjects]\n" + objects);
    }
    void WriteSound(const std::string& name, double seconds)
    {
        WavWriter wav(folder / name, 48000);
        std::vector<float> samples(size_t(seconds * 48000) * 2);
        for (size_t i = 0; i < samples.size(); ++i)
            samples[i] = std::sin(float(i / 2) * 0.1f) / 2;
        wav.Add(samples);
        // A failed ASSERT leaves only this helper, and the test goes on behind the call.
        ASSERT_TRUE(wav.Finish());
    }
    rvx::ChartJsonFileReader MakeChart(SamplesByTime& samples)
    {
        BeatmapChartConverter converter(folder / "map/a.osu", "");
        return converter.MakeChart("Song", {}, BeatmapFolderScanner::ForFolder(folder / "map"), samples);
    }
    rvx::ChartJsonFileReader MakeChart()
    {
        SamplesByTime unused;
        return MakeChart(unused);
    }
    // Returns the message of the error, or an empty text if the song folder was made. In that case
    // the folder stays, and a second call with the same output fails.
    std::string Problem(const std::string& output)
    {
        try {
            MakeSongFolder(folder / "map", folder / output);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }
};

/// Empties PATH, so that no other program can be called.
struct EmptyPath {
    // Has to be a copy, because setenv may change what getenv points to. Members are set before
    // the constructor's body runs, so this is still the old PATH.
    std::string before = getenv("PATH");
    EmptyPath() { setenv("PATH", "/nowhere", 1); }
    ~EmptyPath() { setenv("PATH", before.c_str(), 1); }
};

} // namespace

TEST_F(BeatmapConverting, GivesEachNoteASection)
{
    // The slider lasts 100 pixels / (1 * 100) * 500 ms = 500 ms, which is the length of the third
    // note.
    WriteMap("0,0,0,1,0\n480,0,600,1,0\n30,0,1200,2,0,L|1:1,1,100\n60,30,2400,1,0", "[Difficulty]\nSliderMultiplier:1");
    const rvx::ChartJsonFileReader chart = MakeChart();
    EXPECT_EQ(chart.song, "Song");
    EXPECT_EQ(chart.speed, 1);
    std::vector<std::string> notes;
    for (const rvx::Note& section : chart.notes) {
        EXPECT_TRUE(section.bpm == 120 && section.lengthInSteps == 16 && section.mustHitSection && !section.changeBPM);
        for (const rvx::SectionNoteEntry& note : section.sectionNotes.entries)
            notes.push_back(fmt::format("{} {} {}", note.time, note.lane, note.length));
    }
    EXPECT_THAT(notes, ElementsAre("0 0 0", "600 0 0", "1200 1 500", "2400 3 0"));
    EXPECT_EQ(chart.notes.size(), 5u);
    EXPECT_TRUE(chart.notes[0].sectionNotes.entries.empty());

    for (auto [difficulty, speed] : {std::pair(1.5, 1), {6, 2}, {12, 3}}) {
        WriteMap("0,0,0,1,0", fmt::format("[Difficulty]\nOverallDifficulty:{}", difficulty));
        EXPECT_EQ(MakeChart().speed, float(speed));
    }
}

TEST_F(BeatmapConverting, ColumnsAreLanesAndDrumsChangeHands)
{
    // With 4 columns, each is 512 / 4 = 128 wide, so x = 192 is column 1. With 7, x = 256 is
    // column 256 * 7 / 512 = 3, which goes to lane 1, and x = 9999 still ends in the last lane.
    // Drums alternate between the left lanes 0 and 1 and the right lanes 2 and 3; the sounds 8 and
    // 2 take the outer lanes, 0 and 4 the inner ones.
    const struct {
        const char *head, *objects, *lanes;
    } cases[] = {
        {"Mode:3\n[Difficulty]\nCircleSize:4", "64,192,0,1,0\n192,192,1,1,0\n320,192,2,1,0\n448,192,3,128,0,9:0",
         "0123"},
        {"Mode:3\n[Difficulty]\nCircleSize:7", "36,192,0,1,0\n256,192,1,1,0\n475,192,2,1,0\n9999,0,3,1,0", "0133"},
        {"Mode:1", "0,0,0,1,0\n0,0,1,1,0\n0,0,2,1,0\n0,0,3,1,8\n0,0,4,1,2\n0,0,5,1,4", "212031"},
    };
    for (const auto& [head, objects, lanes] : cases) {
        WriteMap(objects, head);
        std::string found;
        for (const rvx::Note& section : MakeChart().notes)
            for (const rvx::SectionNoteEntry& note : section.sectionNotes.entries)
                found += std::to_string(note.lane);
        EXPECT_EQ(found, lanes) << head;
    }
}

TEST_F(BeatmapConverting, FindsTheHitSoundsOfTheFolder)
{
    for (const char* name : {"soft-hitclap2.wav", "soft-hitclap.ogg", "drum-hitnormal.mp3", "Soft-HitClap.wav",
                             "normal-sliderslide3.ogg", "drum-slidertick.wav", "song.mp3", "my-song.mp3"})
        Write(std::string("map/") + name, "x");
    const BeatmapFolderScanner scanner = BeatmapFolderScanner::ForFolder(folder / "map");
    // Chains both lookups, so a sound that has no file comes out as an empty name.
    auto find = [&](int type, int sound, int set) { return scanner.FileAt(scanner.FindSampleIndex(type, sound, set)); };
    EXPECT_EQ(find(2, 8, 2), "soft-hitclap2.wav");
    EXPECT_EQ(find(2, 8, 1), "soft-hitclap.ogg");
    EXPECT_EQ(find(2, 8, 3), "");
    EXPECT_EQ(find(3, 10, 0), "drum-hitnormal.mp3"); // several sounds at once count as the normal one
    for (int type : {-1, 0, 1, 4, 100})
        EXPECT_EQ(find(type, 0, 1), "") << type;
    EXPECT_THROW(BeatmapFolderScanner::ForFolder(folder / "none"), std::runtime_error);

    // The second note at 100 moves to 101, because a time holds one sound, and so the note at 101
    // moves to 102. The note at 200 has no file for its sound, the one at -50 is before the song,
    // and the held note sounds at its start and its end.
    WriteMap("0,0,100,1,8\n0,0,100,1,8\n0,0,101,1,8\n0,0,200,1,0\n0,0,-50,1,8\n0,0,300,128,8,400:0");
    SamplesByTime samples;
    MakeChart(samples);
    std::vector<int> times;
    for (const auto& [time, name] : samples)
        times.push_back(time);
    EXPECT_THAT(times, ElementsAre(100, 101, 102, 300, 400));
}

TEST_F(BeatmapConverting, NamesFilesLikeTheSong)
{
    WriteMap("0,0,0,1,0");
    WriteSound("map/music.wav", 1);
    WriteSound("map/soft-hitnormal.wav", 0.05);
    BeatmapChartConverter converter(folder / "map/a.osu", folder / "out");
    EXPECT_TRUE(converter.ConvertToChart("Song", "song", true, 90, {}, {}));
    for (const char* file : {"out/song.json", "out/music/Song_Inst.ogg", "out/music/Song_Voices.ogg"})
        EXPECT_TRUE(FileExists(folder / file)) << file;
    // The 90 of the call arrives here as p=0.90.
    EXPECT_THAT(*ReadFile(folder / "out/music/f.txt"), testing::EndsWith("amix=2,dynaudnorm=p=0.90:m=100:s=12:g=15"));

    EXPECT_TRUE(converter.ConvertToChart("Song", "song", false, 90, {}, {.separateSongFolder = true}));
    EXPECT_THAT(converter.outputFolder, HasSubstr("/out/Song_"));
    EXPECT_THAT(ListFiles(converter.outputFolder), ElementsAre("song.json"));

    // This id gives false, but an empty one throws.
    EXPECT_FALSE(converter.ConvertToChart("Song", "../song", false, 90, {}, {}));
    EXPECT_THROW(converter.ConvertToChart("Song", "", false, 90, {}, {}), std::invalid_argument);
    Write("file", "");
    converter.outputFolder = folder / "file";
    EXPECT_FALSE(converter.ConvertToChart("Song", "song", false, 90, {}, {}));
    converter.beatmap = nullptr;
    EXPECT_FALSE(converter.ConvertToChart("Song", "song", false, 90, {}, {}));
}

TEST_F(BeatmapConverting, MakesSongsWhoseHitSoundsComeInTime)
{
    const std::string example = SourceFolder() + "/tools/beatmaps/examples/ink-express";
    EXPECT_THAT(MakeSongFolder(example, folder / "my-song/"), HasSubstr("{id=my-song  songName=\"Ink Express\""));
    EXPECT_THAT(*ReadFile(folder / "my-song/maps/my-song.template"), HasSubstr("noteDatas=[songs/my-song/my-song]"));

    const auto voices = AudioClip::Load(folder / "my-song/songs/my-song/my-song_Voices.ogg");
    ASSERT_TRUE(voices) << voices.Message();
    const std::vector<float> samples = (*voices)->Samples();
    // 48000 Hz with two channels give 48 * 2 = 96 values. The division comes first, so the result
    // is exact for rates of whole thousands.
    const int perMillisecond = (*voices)->SampleRate() / 1000 * (*voices)->Channels();
    auto loudest = [&](int from, int to) { // milliseconds
        float peak = 0;
        // at() throws outside the track, so an object needs 30 ms of sound before it and 20 behind
        // it.
        for (int i = from * perMillisecond; i < to * perMillisecond; ++i)
            peak = std::max(peak, std::abs(samples.at(size_t(i))));
        return peak;
    };
    const OsuBeatmapFile beatmap(example + "/ink-express.osu", true);
    // For an object at 1000 ms, the peak from 997 to 1020 must be more than ten times that from
    // 970 to 992. The 5 ms between are left out.
    for (const HitObjectRef& object : beatmap.HitObjects)
        EXPECT_GT(loudest(object->Time - 3, object->Time + 20), 10 * loudest(object->Time - 30, object->Time - 8))
            << object->Time;
}

TEST_F(BeatmapConverting, LeavesNothingHalfMade)
{
    EXPECT_THAT(Problem("song"), HasSubstr("map"));
    ASSERT_TRUE(CreateFolder(folder / "map"));
    EXPECT_THAT(Problem("song"), HasSubstr("no beatmap"));
    WriteMap("");
    EXPECT_THAT(Problem("song"), HasSubstr("a.osu has no notes"));
    WriteMap("0,0,0,1,0");
    for (const char* id : {"one,two", "week_song", "Song", "a b", "-a"})
        EXPECT_THAT(Problem(id), HasSubstr("can't be a song's id")) << id;
    EXPECT_NE(Problem("song"), "") << "there is no music";
    WriteMap("0,0,0,1,0", "AudioFilename:../../../../etc/passwd");
    EXPECT_NE(Problem("song"), "");
    EXPECT_THAT(ListFolders(folder.path), ElementsAre("map"));

    WriteMap("0,0,0,1,0");
    WriteSound("map/music.wav", 1);
    {
        // Restores PATH at the end of the block, so that the conversion below finds ffmpeg again.
        const EmptyPath path;
        EXPECT_THAT(Problem("song"), HasSubstr("apt-get install ffmpeg"));
    }
    EXPECT_THAT(ListFolders(folder.path), ElementsAre("map"));
    EXPECT_EQ(Problem("song"), "");
    // The map folder has no hit sounds, so the template names no voices.
    EXPECT_THAT(*ReadFile(folder / "song/maps/song.template"), testing::Not(HasSubstr("musicVoice")));
    EXPECT_THAT(Problem("song"), HasSubstr("already exists"));
}

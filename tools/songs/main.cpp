// Songs from scores.
//   songs make FOLDER...          renders FOLDER/score.txt and writes its charts beside it
//   songs check FOLDER...         measures what lies there: loudness, peaks, lengths, onsets, how dense the charts are
//   songs stem FOLDER PART FILE   renders one part or singer alone
//   songs loop SCORE.txt          renders music without an end beside its score: what rings on after it begins it
#include "tools/songs/Charts.h"
#include "tools/songs/Harmony.h"
#include "tools/songs/Measure.h"
#include "tools/songs/OggFile.h"
#include "tools/songs/Render.h"

#include <cstdio>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>

using namespace rvx::songs;

namespace {

struct Difficulty {
    Level level;
    const char* suffix;
    const char* name;
};
constexpr Difficulty difficulties[] = {
    {Level::Easy, "-easy", "easy"}, {Level::Normal, "", "normal"}, {Level::Hard, "-hard", "hard"}};

/// The folder's name is the song's id, and the id begins each file's name.
struct SongFolder {
    std::string id, score, band, voices, chart;

    explicit SongFolder(const std::string& path)
    {
        std::filesystem::path folder = std::filesystem::absolute(path).lexically_normal();
        if (!folder.has_filename())
            folder = folder.parent_path();
        id = folder.filename();
        score = folder / "score.txt";
        band = folder / (id + "_Inst.ogg");
        voices = folder / (id + "_Voices.ogg");
        chart = folder / id;
    }
};

engine::Outcome WriteText(const std::string& path, const std::string& text)
{
    std::ofstream file(path, std::ios::binary);
    file << text;
    file.close();
    if (!file)
        return engine::Error{"cannot write " + path};
    return engine::Done{};
}

engine::Outcome Make(const SongFolder& folder)
{
    engine::Result<Score> score = ReadScore(folder.score);
    if (!score)
        return engine::Error{score.Message()};
    for (const Difficulty& difficulty : difficulties) {
        std::string chart = ChartJson(*score, MakeChart(*score, difficulty.level), folder.id);
        if (engine::Outcome written = WriteText(folder.chart + difficulty.suffix + ".json", chart); !written)
            return written;
    }
    engine::Result<Tracks> tracks = RenderSong(*score);
    if (!tracks)
        return engine::Error{folder.id + ": " + tracks.Message()};
    if (engine::Outcome written = WriteOgg(folder.band, tracks->band, score->quality); !written)
        return written;
    return WriteOgg(folder.voices, tracks->voices, score->quality);
}

void PrintChart(const Score& score, const Difficulty& difficulty)
{
    std::vector<ChartNote> notes = MakeChart(score, difficulty.level);
    int lanes[4] = {}, holds = 0, played = 0, quickest = 100000, cramps = 0;
    std::vector<int> lastInLane(4, -100000);
    double turns = 0;
    const ChartNote* before = nullptr;
    for (const ChartNote& note : notes) {
        if (note.side != Side::Player)
            continue;
        played++;
        holds += note.length > 0;
        lanes[note.lane]++;
        cramps += note.start - lastInLane[note.lane] < 160;
        lastInLane[note.lane] = note.start;
        if (before && note.start > before->start) {
            int gap = note.start - before->start;
            quickest = std::min(quickest, gap);
            turns += gap < 1600 ? gap / 1000.0 : 0.5;
        }
        before = &note;
    }
    fmt::print("  {:6} {:4} notes, player {:4}, {:.1f} a second in turns, quickest {} ms, holds {}, lanes {} {} {} {}, "
               "cramps {}\n",
               difficulty.name, notes.size(), played, played / std::max(turns, 0.5), quickest, holds, lanes[0],
               lanes[1], lanes[2], lanes[3], cramps);
}

/// The onset of one voice cannot be seen while another one sounds.
bool SingsAlone(const Score& score, const SungLine& line, Ticks at)
{
    for (const SungLine& other : score.voices)
        for (const SungNote& note : other.notes)
            if (&other != &line && note.start < at + ticksPerBeat / 4 &&
                note.start + note.length > at - ticksPerBeat / 2)
                return false;
    return true;
}

void PrintOnsets(const Score& score, const Stereo& voices)
{
    int found = 0, wanted = 0;
    double sum = 0, worst = 0;
    std::vector<std::string> off;
    for (const SungLine& line : score.voices)
        for (const SungNote& note : line.notes) {
            if (note.slide || !SingsAlone(score, line, note.start))
                continue;
            wanted++;
            double expected = score.Seconds(note.start);
            std::optional<double> onset = FindOnset(voices, expected, 0.03);
            if (!onset)
                continue;
            found++;
            sum += *onset - expected;
            worst = std::max(worst, std::abs(*onset - expected));
            if (std::abs(*onset - expected) > 0.01)
                off.push_back(fmt::format("bar {} beat {:.2f} {}: sounds {:+.0f} ms off", note.start / ticksPerBar + 1,
                                          double(note.start % ticksPerBar) / ticksPerBeat + 1, line.singer,
                                          (*onset - expected) * 1000));
        }
    fmt::print("  onsets: {} of {} heard, mean {:+.1f} ms, worst {:.1f} ms, {} beyond 10 ms\n", found, wanted,
               sum / std::max(found, 1) * 1000, worst * 1000, off.size());
    for (const std::string& note : off)
        fmt::print("  {}\n", note);
}

void PrintMix(const Score& score, const Stereo& band, const Stereo& voices)
{
    Stereo together = Sum(band, voices);
    fmt::print("  octaves from 31 Hz:");
    for (double level : OctaveLevels(together))
        fmt::print(" {:.0f}", level);
    fmt::print("\n  sections:");
    for (const Section& section : score.sections) {
        double from = score.Seconds(section.firstBar * ticksPerBar);
        double to = score.Seconds((section.firstBar + section.bars) * ticksPerBar);
        fmt::print(" {} {:.1f}", section.name, LoudnessBetween(together, from, to));
    }
    fmt::print("\n");
}

engine::Outcome Check(const SongFolder& folder)
{
    engine::Result<Score> score = ReadScore(folder.score);
    if (!score)
        return engine::Error{score.Message()};
    engine::Result<Stereo> band = ReadOgg(folder.band);
    if (!band)
        return engine::Error{band.Message()};
    engine::Result<Stereo> voices = ReadOgg(folder.voices);
    if (!voices)
        return engine::Error{voices.Message()};
    fmt::print("{}: {:.2f} s, tracks {} and {} frames\n", folder.id, static_cast<double>(band->Frames()) / sampleRate,
               band->Frames(), voices->Frames());
    for (auto [name, sound] : {std::pair("together", Sum(*band, *voices)), {"band", *band}, {"voices", *voices}}) {
        Loudness loudness = MeasureLoudness(sound);
        fmt::print("  {:8} {:.1f} LUFS, range {:.1f} LU, true peak {:.1f} dB\n", name, loudness.integrated,
                   loudness.range, loudness.truePeak);
    }
    for (const Difficulty& difficulty : difficulties)
        PrintChart(*score, difficulty);
    PrintOnsets(*score, *voices);
    PrintMix(*score, *band, *voices);
    for (const std::vector<std::string>& faults : {FindLostBeats(*score), FindClashes(*score)})
        for (const std::string& fault : faults)
            fmt::print("  {}\n", fault);
    return engine::Done{};
}

engine::Outcome Stem(const SongFolder& folder, const std::string& part, const std::string& path)
{
    engine::Result<Score> score = ReadScore(folder.score);
    if (!score)
        return engine::Error{score.Message()};
    engine::Result<Tracks> tracks = RenderSong(*score, part);
    if (!tracks)
        return engine::Error{tracks.Message()};
    return WriteOgg(path, Sum(tracks->band, tracks->voices), 6);
}

engine::Outcome Loop(const std::string& path)
{
    engine::Result<Score> score = ReadScore(path);
    if (!score)
        return engine::Error{score.Message()};
    engine::Result<Tracks> tracks = RenderSong(*score);
    if (!tracks)
        return engine::Error{tracks.Message()};
    Stereo sound = Sum(tracks->band, tracks->voices);
    const size_t end = size_t(score->Seconds(score->End()) * sampleRate);
    for (std::vector<float>* side : {&sound.left, &sound.right}) {
        for (size_t i = end; i < side->size(); i++)
            (*side)[i - end] += (*side)[i];
        side->resize(end);
    }
    return WriteOgg(std::filesystem::path(path).replace_extension("ogg"), sound, score->quality);
}

} // namespace

int main(int count, char** arguments)
{
    std::vector<std::string> words(arguments + 1, arguments + count);
    bool make = words.size() > 1 && words[0] == "make", check = words.size() > 1 && words[0] == "check";
    bool stem = words.size() == 4 && words[0] == "stem";
    bool loop = words.size() == 2 && words[0] == "loop";
    if (!make && !check && !stem && !loop) {
        fmt::print(stderr, "songs make FOLDER... | check FOLDER... | stem FOLDER PART FILE | loop SCORE.txt\n");
        return 2;
    }
    for (size_t i = 1; i < (stem ? 2 : words.size()); i++) {
        SongFolder folder(words[i]);
        engine::Outcome outcome = make    ? Make(folder)
                                  : check ? Check(folder)
                                  : loop  ? Loop(words[1])
                                          : Stem(folder, words[2], words[3]);
        if (!outcome) {
            fmt::print(stderr, "{}\n", outcome.Message());
            return 1;
        }
    }
    return 0;
}

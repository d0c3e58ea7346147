// Makes songs from scores.
//   songs make FOLDER...          renders FOLDER/score.txt and writes the charts beside it
//   songs chart FOLDER...         only writes the charts, also those of the tune for one singer
//   songs check FOLDER...         measures the rendered song, and lists the figures outside their limits
//   songs check SCORE.txt...      lists wrong notes in music that isn't a song: that of menus, films and loops
//   songs stem FOLDER PART FILE   renders only one part or singer
//   songs loop SCORE.txt          renders music that repeats: the sound after its end is added to its beginning
//   songs layers SCORE.txt        renders each layer separately, with a loop for each section; all layers fit together
#include "engine/base/Files.h"
#include "tools/songs/Charts.h"
#include "tools/songs/Figures.h"
#include "tools/songs/Harmony.h"
#include "tools/songs/Lead.h"
#include "tools/songs/Measure.h"
#include "tools/songs/OggFile.h"
#include "tools/songs/Remarks.h"
#include "tools/songs/Render.h"

#include <cstdio>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>

using namespace rvx::songs;

namespace {

// `suffix` goes between the song's id and ".json" in the chart's file name, while `name` is just
// printed beside the figures.
struct Difficulty {
    Level level;
    const char* suffix;
    const char* name;
};
// WriteCharts and PrintCharts go through this table in order. A song with the id "tune" gets
// tune-easy.json, tune.json and tune-hard.json, so the normal chart is the one without a suffix.
constexpr Difficulty difficulties[] = {
    {Level::Easy, "-easy", "easy"}, {Level::Normal, "", "normal"}, {Level::Hard, "-hard", "hard"}};

/// The files of a song. The folder's name is the song's id, with which most file names begin.
struct SongFolder {
    // `chart` and `solo` are beginnings of file names, not whole names: WriteCharts appends the
    // difficulty's suffix and ".json" to them.
    std::string id, score, band, voices, chart;
    std::filesystem::path solo, preview, stage; ///< only for the game's own songs, if these folders exist

    explicit SongFolder(const std::string& path)
    {
        // The path must be absolute, because the id and the content folder are taken from its last
        // parts, which a path such as "." doesn't contain.
        std::filesystem::path folder = std::filesystem::absolute(path).lexically_normal();
        // A path with a slash at its end, or one that was ".", still ends with a slash after
        // normalizing and has an empty file name. Its parent is the same folder without the slash,
        // so that "songs/tune/" gives the id "tune" as well.
        if (!folder.has_filename())
            folder = folder.parent_path();
        id = folder.filename();
        score = folder / "score.txt";
        band = folder / (id + "_Inst.ogg");
        voices = folder / (id + "_Voices.ogg");
        chart = folder / id;
        // The content folder is two levels above the song: /data/content/songs/tune gives
        // /data/content.
        const std::filesystem::path content = folder.parent_path().parent_path();
        solo = content / "LevelCharacterTest" / id;
        preview = content / "streaming" / "previews" / (id + ".ogg");
        stage = content / "maps" / "direction" / (id + ".template");
    }
};

engine::Outcome WriteText(const std::string& path, const std::string& text)
{
    std::ofstream file(path, std::ios::binary);
    file << text;
    // Closing writes what is still buffered, so the check must come after it, or a full disk could
    // go unnoticed. The stream also remembers a failure to open or to write, which makes one check
    // enough for all three.
    file.close();
    if (!file)
        return engine::Error{"cannot write " + path};
    return engine::Done{};
}

// Stops at the first file that can't be written. The charts written before it stay.
engine::Outcome WriteCharts(const SongFolder& folder, const Score& score)
{
    // Looks for the folder that contains the solo charts, because `solo` itself is only the
    // beginning of their names. Without that folder, these charts are left out and this isn't an
    // error.
    const bool hasSolo = std::filesystem::is_directory(folder.solo.parent_path());
    for (const Difficulty& difficulty : difficulties) {
        const std::vector<ChartNote> notes = MakeChart(score, difficulty.level);
        const std::string file = difficulty.suffix + std::string(".json");
        if (engine::Outcome written = WriteText(folder.chart + file, ChartJson(score, notes, folder.id)); !written)
            return written;
        if (!hasSolo)
            continue;
        if (engine::Outcome written = WriteText(folder.solo.string() + file, SoloJson(score, notes, folder.id));
            !written)
            return written;
    }
    return engine::Done{};
}

struct Rendered {
    Score score;
    Tracks tracks;
};

// Reads and renders a score. Make and Loop leave `only` empty; Stem passes the name of a part or
// singer.
engine::Result<Rendered> Render(const std::string& path, const std::string& only = "")
{
    engine::Result<Score> score = ReadScore(path);
    if (!score)
        return engine::Error{score.Message()};
    engine::Result<Tracks> tracks = RenderSong(*score, only);
    // RenderSong isn't given the path, so it is put before the message here. A message of
    // ReadScore is passed on unchanged.
    if (!tracks)
        return engine::Error{path + ": " + tracks.Message()};
    return Rendered{std::move(*score), std::move(*tracks)};
}

// Renders before it writes anything, so that a score that can't be read or rendered leaves the
// earlier files as they were. A failure to write can still leave new charts beside old sound.
engine::Outcome Make(const std::string& path)
{
    SongFolder folder(path);
    engine::Result<Rendered> song = Render(folder.score);
    if (!song)
        return engine::Error{song.Message()};
    if (engine::Outcome written = WriteCharts(folder, song->score); !written)
        return written;
    if (engine::Outcome written = WriteOgg(folder.band, song->tracks.band, song->score.quality); !written)
        return written;
    if (engine::Outcome written = WriteOgg(folder.voices, song->tracks.voices, song->score.quality); !written)
        return written;
    // Without a folder for previews, the song is complete at this point and counts as a success.
    if (!std::filesystem::is_directory(folder.preview.parent_path()))
        return engine::Done{};
    constexpr double previewQuality = 2;
    return WriteOgg(folder.preview, Preview(song->score, song->tracks), previewQuality);
}

// Makes the charts again from the score instead of reading the written files, so the figures
// always belong to the score that was passed. Shares are fractions and are multiplied by 100 for
// printing.
void PrintCharts(const Score& score)
{
    for (const Difficulty& difficulty : difficulties) {
        ChartFigures f = MeasureChart(MakeChart(score, difficulty.level), Side::Player);
        fmt::print("  {:6} {:3} notes, {:.2f} a second, densest {:.1f}, quickest {} ms, run {}, chords {:.0f} %, "
                   "held {:.0f} %, lanes {}, company {}\n",
                   difficulty.name, f.notes, f.rate, f.densest, f.quickest, f.run, f.chords * 100, f.holds * 100,
                   fmt::join(f.lanes, " "), f.company);
    }
    TurnFigures turns = MeasureTurns(score);
    fmt::print("  player: {:.0f} % of the bars, first after {:.1f} s, waits {:.1f} s, {} semitones from the other, "
               "{:.0f} % above a4, {:.0f} % steps; opponent: {:.0f} % steps\n",
               turns.share * 100, turns.first, turns.longest, turns.apart, turns.high * 100, turns.steps * 100,
               turns.othersSteps * 100);
    const LeadFigures lead = MeasureLead(score);
    // A song without a value for `lift` is printed as +0.0 semitones, just like one whose lift is
    // zero.
    fmt::print("  lead: {:.1f} and {:.1f} syllables a second, run {}, hook of {} notes sung {} times, "
               "choruses {:+.1f} semitones, normal keeps {:.0f} %\n",
               lead.verse, lead.chorus, lead.run, lead.hook, lead.returns, lead.lift.value_or(0), lead.kept * 100);
    fmt::print("  bars:");
    const std::string bars = SungBars(score);
    // The text has a character for each bar, counted from 0, and is cut at the sections. A section
    // with firstBar 8 and 4 bars prints the characters 8 to 11. A firstBar beyond the end of the
    // text would make substr throw.
    for (const Section& section : score.sections)
        fmt::print(" {}", bars.substr(section.firstBar, section.bars));
    fmt::print("\n");
}

void PrintMix(const Score& score, const Tracks& tracks)
{
    Stereo together = Sum(tracks.band, tracks.voices);
    // The first pair spells out its type, from which the compiler learns the type of the whole
    // list. The pairs hold pointers, so no samples are copied.
    for (auto [name, sound] : {std::pair<const char*, const Stereo*>("together", &together),
                               {"band", &tracks.band},
                               {"voices", &tracks.voices}}) {
        Loudness loudness = MeasureLoudness(*sound);
        fmt::print("  {:8} {:.1f} LUFS, range {:.1f} LU, true peak {:.1f} dB\n", name, loudness.integrated,
                   loudness.range, loudness.truePeak);
    }
    fmt::print("  thirds from 50 Hz:");
    for (const BandLevel& band : ThirdLevels(together))
        fmt::print(" {:.0f}", band.level);
    fmt::print("\n  sections (voices against the band):");
    for (const SectionFigures& s : MeasureSections(score, tracks))
        fmt::print(" {} {:.1f} ({:+.1f})", s.section->name, s.loudness, s.voices);
    fmt::print("\n");
}

// Takes one list from each check and prints all their faults before it fails. Lists with 2, 0 and
// 1 faults give the error "tune: 3 problems", which Report turns into the exit code 1.
engine::Outcome PrintFaults(const std::string& song, const std::vector<std::vector<std::string>>& found)
{
    size_t count = 0;
    for (const std::vector<std::string>& faults : found)
        for (const std::string& fault : faults) {
            fmt::print("  ! {}\n", fault);
            count++;
        }
    if (count > 0)
        return engine::Error{fmt::format("{}: {} problems", song, count)};
    return engine::Done{};
}

/// Returns the problems that can be found without rendering the song.
std::vector<std::vector<std::string>> FindFaults(const SongFolder& folder, const Score& score)
{
    // A stage file that can't be read isn't an error. The speakers are then checked against an
    // empty text, and the other checks run as usual.
    const engine::Result<std::string> stage = engine::ReadFile(folder.stage);
    return {FindLostBeats(score), FindClashes(score), FindChartFaults(score), FindLeadFaults(score),
            FindWrongSpeakers(score, stage ? *stage : "")};
}

/// Other music has no turns and no charts, so only its notes are checked.
engine::Outcome CheckMusic(const std::string& path)
{
    engine::Result<Score> score = ReadScore(path);
    if (!score)
        return engine::Error{score.Message()};
    return PrintFaults(path, {FindClashes(*score)});
}

// The extension alone decides whether the path is a score of other music or the folder of a song.
engine::Outcome Check(const std::string& path)
{
    if (std::filesystem::path(path).extension() == ".txt")
        return CheckMusic(path);
    SongFolder folder(path);
    engine::Result<Score> score = ReadScore(folder.score);
    if (!score)
        return engine::Error{score.Message()};
    // Measures the files that Make wrote and doesn't render again. If the score has changed since
    // then, its new notes are compared with the old sound.
    engine::Result<Stereo> band = ReadOgg(folder.band);
    if (!band)
        return engine::Error{band.Message()};
    engine::Result<Stereo> voices = ReadOgg(folder.voices);
    if (!voices)
        return engine::Error{voices.Message()};
    Tracks tracks{std::move(*band), std::move(*voices)};
    fmt::print("{}: {:.2f} s, tracks {} and {} frames\n", folder.id,
               static_cast<double>(tracks.band.Frames()) / sampleRate, tracks.band.Frames(), tracks.voices.Frames());
    PrintCharts(*score);
    OnsetFigures onsets = MeasureOnsets(*score, tracks.voices);
    fmt::print("  onsets: {} of {} heard, worst {:.0f} ms, {} beyond 10 ms\n", onsets.heard, onsets.sung,
               onsets.worst * 1000, onsets.off);
    PrintMix(*score, tracks);
    std::vector<std::vector<std::string>> faults = FindFaults(folder, *score);
    // These faults can be found only in the sound, so they are added here and not in FindFaults,
    // which Chart also uses without any tracks.
    faults.push_back(FindMixFaults(*score, tracks));
    return PrintFaults(folder.id, faults);
}

/// Fast enough to be used while composing, because it renders no sound.
engine::Outcome Chart(const std::string& path)
{
    SongFolder folder(path);
    engine::Result<Score> score = ReadScore(folder.score);
    if (!score)
        return engine::Error{score.Message()};
    // The charts are written before the faults are looked for, so a song with faults can still be
    // tried with its new charts.
    if (engine::Outcome written = WriteCharts(folder, *score); !written)
        return written;
    fmt::print("{}: {:.1f} s\n", folder.id, score->Seconds(score->End()));
    PrintCharts(*score);
    return PrintFaults(folder.id, FindFaults(folder, *score));
}

engine::Outcome Stem(const std::string& path, const std::string& part, const std::string& target)
{
    constexpr double quality = 6;
    engine::Result<Rendered> song = Render(SongFolder(path).score, part);
    if (!song)
        return engine::Error{song.Message()};
    // Adds both tracks, so it doesn't matter which of them contains the part.
    return WriteOgg(target, Sum(song->tracks.band, song->tracks.voices), quality);
}

engine::Outcome Loop(const std::string& path)
{
    engine::Result<Rendered> music = Render(path);
    if (!music)
        return engine::Error{music.Message()};
    Stereo sound = Sum(music->tracks.band, music->tracks.voices);
    // The first frame after the score's end, rounded down to a whole frame. The loop will have
    // exactly this length.
    const size_t end = size_t(music->score.Seconds(music->score.End()) * sampleRate);
    // With an end of 1000 and 1300 frames of sound, the frames 1000 to 1299 are added to 0 to 299,
    // and then the side is cut to 1000. Reverb and fading notes thus continue across the repeat.
    // If the sound is shorter than the score, resize fills the rest with silence.
    for (std::vector<float>* side : {&sound.left, &sound.right}) {
        for (size_t i = end; i < side->size(); i++)
            (*side)[i - end] += (*side)[i];
        side->resize(end);
    }
    // The result lies beside the score: menu.txt becomes menu.ogg.
    return WriteOgg(std::filesystem::path(path).replace_extension("ogg"), sound, music->score.quality);
}

engine::Outcome Layers(const std::string& path)
{
    engine::Result<Score> score = ReadScore(path);
    if (!score)
        return engine::Error{score.Message()};
    engine::Result<std::vector<Layer>> layers = RenderLayers(*score);
    if (!layers)
        return engine::Error{path + ": " + layers.Message()};
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    for (const Layer& layer : *layers)
        for (size_t i = 0; i < layer.loops.size(); i++) {
            // The number is the loop's index, counted from 0. A layer "drums" with two loops gives
            // drums0.ogg and drums1.ogg in the score's folder.
            const std::string file = folder / fmt::format("{}{}.ogg", layer.name, i);
            if (engine::Outcome written = WriteOgg(file, layer.loops[i], score->quality); !written)
                return written;
        }
    return engine::Done{};
}

int Report(const engine::Outcome& outcome)
{
    if (!outcome)
        fmt::print(stderr, "{}\n", outcome.Message());
    return outcome ? 0 : 1;
}

} // namespace

int main(int count, char** arguments)
{
    std::vector<std::string> words(arguments + 1, arguments + count);
    std::string command = words.empty() ? "" : words[0];
    // Handled before the table because its three words describe a single job. With another number
    // of words, "stem" isn't found in the table and the usage is printed.
    if (command == "stem" && words.size() == 4)
        return Report(Stem(words[1], words[2], words[3]));
    static const std::map<std::string, engine::Outcome (*)(const std::string&)> commands = {
        {"make", Make}, {"chart", Chart}, {"check", Check}, {"loop", Loop}, {"layers", Layers}};
    auto found = commands.find(command);
    if (found == commands.end() || words.size() < 2) {
        fmt::print(stderr,
                   "songs make|chart|check FOLDER... | stem FOLDER PART FILE | check|loop|layers SCORE.txt...\n");
        return 2;
    }
    // Each word is a job of its own, and a failure doesn't stop those after it. If the second of
    // three songs fails, all three are still processed and the program returns 1. A wrong command
    // line returns 2 instead.
    int failed = 0;
    for (size_t i = 1; i < words.size(); i++)
        failed |= Report(found->second(words[i]));
    return failed;
}

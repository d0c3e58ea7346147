/*
 * Turns a parsed beatmap into a chart file and, on request, its hit sounds into a voices track.
 * ConvertToChart drives the work: it checks the name, scans the beatmap's folder for samples and
 * lets MakeChart walk the notes. MakeChart chooses a lane for each note and fills a list of
 * samples by time, which MakeVoices later filters and hands to ffmpeg. The chart is written last,
 * because the result of the mix decides whether it needs voices. A conversion also changes the
 * object itself: its output folder and the hand that played the last drum note.
 */
#include "tools/beatmaps/BeatmapChartConverter.h"

#include "engine/audio/AudioClip.h"
#include "engine/base/Dates.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fmt/format.h>
#include <map>

namespace rvx::beatmaps {

namespace fs = std::filesystem;
using engine::Done;
using engine::Error;
using engine::Outcome;

// Members are initialized in the order of their declaration, with `beatmap` before `sourcePath`.
// So FromFile still reads the parameter before it is moved away.
BeatmapChartConverter::BeatmapChartConverter(std::string sourcePath, std::string outputFolder)
    : beatmap(ConvertedBeatMap::FromFile(sourcePath, true)), outputFolder(std::move(outputFolder)),
      sourcePath(std::move(sourcePath))
{}

std::string BeatmapChartConverter::CapitalizeFirst(const std::string& text)
{
    if (text.empty())
        throw std::invalid_argument("ARGH!");
    size_t end = 0;
    // The first character can take several bytes. In "élan" in UTF-8 it takes two, and both must
    // go to ToUpper together.
    engine::NextCharacter(text, end);
    return engine::ToUpper(text.substr(0, end)) + text.substr(end);
}

// The path is made absolute first, because a bare "waltz.osu" has no parent folder of its own.
std::string BeatmapChartConverter::SourceFolder() const { return fs::absolute(sourcePath).parent_path(); }

// Lanes

/// Returns the cell of the playfield in which a coordinate lies. If the number doesn't fit into an int, returns the
/// smallest int.
static unsigned Cell(float place)
{
    if (std::isnan(place))
        return 0;
    const float cell = std::floor(place);
    // The range is checked before the conversion, since converting a float that doesn't fit into
    // an int is undefined. An infinite place, such as after a division by a size of 0, ends up
    // here too.
    return unsigned(cell >= -2147483648.0f && cell < 2147483648.0f ? int(cell) : INT32_MIN);
}

static constexpr int Lanes = 4;

/// Each column is a lane. If a map has more than four columns, they are divided among the lanes from left to right.
static int LaneOfColumn(float x, float circleSize)
{
    constexpr float PlayfieldWidth = 512;
    const int columns = circleSize >= 1 && circleSize <= 18 ? int(circleSize) : Lanes;
    // The clamp keeps x = 512 in the last column. With 7 columns, x = 300 gives 4.1, so column 4,
    // and then lane 4 * 4 / 7 = 2. Columns 0 to 6 get the lanes 0, 0, 1, 1, 2, 2, 3.
    const int column = int(std::clamp(x * float(columns) / PlayfieldWidth, 0.0f, float(columns - 1)));
    return columns > Lanes ? column * Lanes / columns : column;
}

int BeatmapChartConverter::LaneOfDrum(int hitSound)
{
    constexpr int Rim = 2 | 8; // whistle and clap
    // The hand changes before the lane is chosen, so a new converter begins on the right. Middle,
    // middle, rim gives the lanes 2, 1, 3. Each call moves the state on, so call this exactly once
    // for each note, in order.
    isRightHand = !isRightHand;
    if (hitSound & Rim)
        return isRightHand ? 3 : 0;
    return isRightHand ? 2 : 1;
}

/// In standard maps, neighbouring cells of the playfield get neighbouring lanes.
int BeatmapChartConverter::ChooseLane(float x, float y, int hitSound)
{
    if (beatmap->Osu_Gamemode == BeatmapGameMode::Taiko)
        return LaneOfDrum(hitSound);
    if (beatmap->Osu_Gamemode == BeatmapGameMode::Mania)
        return LaneOfColumn(x, beatmap->SourceFile->CircleSize);
    const float size = beatmap->SourceFile->MaxX * 0.0625f;
    // Sums of unsigned numbers wrap around instead of overflowing. If MaxX is 512, a cell is 32
    // wide, and (100, 70) gives 3 + 2 = 5, so lane 1. A negative sum counts by its size: -3 gives
    // lane 3.
    const unsigned cell = Cell(x / size) + Cell(y / size);
    return int((int(cell) < 0 ? 0 - cell : cell) % Lanes);
}

// The chart

/// Collects the hit sounds. There is one for each millisecond: if the time is taken, a sample gets the next free one.
class BeatmapChartConverter::Samples {
public:
    Samples(const ubeatBeatMap& beatmap, const BeatmapFolderScanner& scanner, SamplesByTime& list)
        : beatmap(beatmap), scanner(scanner), list(list)
    {}

    void Add(const Decimal& when, int hitSound)
    {
        // Fractions of a millisecond are cut off. Sounds that have no file, or lie before the
        // start, are skipped and take up no time.
        const int64_t first = when.Truncated();
        const TimingPointRef point = beatmap.GetBaseTimingPoint(first, true);
        const int sample = scanner.FindSampleIndex(point->SampleType, hitSound, point->SampleSet);
        if (sample == 0 || first < 0)
            return;
        int64_t time = first;
        // The set is sorted, so walking it beside `time` finds the first gap. Hits at 1000, 1000
        // and 1001 are stored at 1000, 1001 and 1002.
        for (auto taken = times.find(time); taken != times.end() && *taken == time; ++taken)
            ++time;
        if (time > INT32_MAX)
            return;
        times.insert(time);
        list.emplace_back(int(time), scanner.FileAt(sample));
    }

private:
    const ubeatBeatMap& beatmap;
    const BeatmapFolderScanner& scanner;
    SamplesByTime& list;
    std::set<int64_t> times;
};

Note BeatmapChartConverter::MakeSection() const
{
    Note section;
    section.lengthInSteps = stepsPerSection;
    // The beatmap's BPM field holds the length of a beat in milliseconds, so it is turned round
    // here: 500 gives 1000 / 500 * 60 = 120 beats per minute.
    section.bpm = engine::ToInt(double((Decimal(1000) / Decimal(beatmap->BPM) * 60).Rounded()));
    section.mustHitSection = true;
    return section;
}

ChartJsonFileReader BeatmapChartConverter::MakeChart(const std::string& songName, const ChartCharacterOptions& options,
                                                     const BeatmapFolderScanner& scanner, SamplesByTime& samplesByTime)
{
    ChartJsonFileReader chart;
    chart.song = songName;
    // A difficulty of 6 doubles the multiplier. Values below 3 leave it as it is, and those above
    // 9 triple it.
    chart.speed = options.speedMultiplier * std::clamp(beatmap->OverallDifficulty / 3, 1.0f, 3.0f);
    chart.player2 = options.opponentCharacter;
    chart.player1 = options.playerCharacter;
    const Note empty = MakeSection();
    chart.notes.push_back(empty); // the song begins with a section without notes
    Samples samples(*beatmap, scanner, samplesByTime);
    for (const NoteRef& note : beatmap->HitObjects) {
        const auto* hold = dynamic_cast<const BeatmapHoldNote*>(note.get());
        // A note that is neither held nor tapped makes this cast throw std::bad_cast.
        const engine::Vec2 position = hold ? hold->Position : dynamic_cast<const BeatmapTapNote&>(*note).Position;
        const int lane = ChooseLane(position.x, position.y, note->HitSound);
        Note section = empty;
        section.sectionNotes.Add({double(note->StartTime), lane, hold ? double(hold->Duration) : 0});
        chart.notes.push_back(std::move(section));
        samples.Add(note->StartTime, note->HitSound);
        // A held note sounds at both ends. If its end falls on its start, Samples moves the second
        // sound to the next free millisecond.
        if (hold)
            samples.Add(note->EndTime(), note->HitSound);
    }
    return chart;
}

// Files

Outcome BeatmapChartConverter::MixHitSounds(const std::string& instPath, const SamplesByTime& samplesByTime,
                                            const std::string& voicesPath, const std::string& sourceFolder,
                                            int peakPercent)
{
    if (samplesByTime.empty())
        return Done{};
    return FfmpegAudioTool::MixHitSounds(instPath, samplesByTime, voicesPath, sourceFolder, peakPercent);
}

Outcome BeatmapChartConverter::TakeMusic(const std::string& inst) const
{
    if (engine::FileExists(inst))
        return Done{};
    // The name comes from the beatmap, so it can't be trusted: the file must be inside the beatmap's folder, and be a
    // sound.
    const engine::Result<std::string> music = engine::JoinInside(SourceFolder(), beatmap->SourceFile->AudioFileName);
    if (!music)
        return Error{music.Message()};
    // Loading proves that the file is a sound before a folder or file is made for it.
    if (const auto clip = engine::AudioClip::Load(*music); !clip)
        return Error{clip.Message()};
    if (Outcome made = engine::CreateFolder(fs::path(inst).parent_path()); !made)
        return made;
    // Ogg files are copied byte for byte below, which spares them a second lossy encoding.
    if (!engine::ToLower(*music).ends_with(".ogg"))
        return FfmpegAudioTool::Convert(*music, inst);
    const engine::Result<std::string> bytes = engine::ReadFile(*music);
    return bytes ? engine::WriteFile(inst, *bytes) : Outcome(Error{bytes.Message()});
}

/// Removes samples that can't be heard. Some beatmaps silence a sound with an empty file, or have notes after the end
/// of the music.
static void DropUnheard(SamplesByTime& samplesByTime, const std::string& folder, double milliseconds)
{
    std::map<std::string, bool> isSound;
    std::erase_if(samplesByTime, [&](const auto& sample) {
        const auto& [time, name] = sample;
        // Each file is loaded once, however often its sound occurs. The names must still lack
        // their folder here, so this runs before MakeVoices adds it.
        if (!isSound.contains(name)) {
            const auto clip = engine::AudioClip::Load(folder + "/" + name);
            isSound[name] = clip && (*clip)->Frames() > 0;
        }
        return time >= milliseconds || !isSound[name];
    });
}

// Takes its own copy of the list, because it removes samples and rewrites their names.
Outcome BeatmapChartConverter::MakeVoices(const std::string& inst, const std::string& voices,
                                          SamplesByTime samplesByTime, int peakPercent) const
{
    const engine::Result<engine::AudioClipRef> music = engine::AudioClip::Load(inst);
    if (!music)
        return Error{music.Message()};
    const std::string folder = SourceFolder();
    DropUnheard(samplesByTime, folder, (*music)->Length() * 1000);
    for (auto& [time, name] : samplesByTime)
        name = folder + "/" + name; // ffmpeg could read a name without a folder as an address
    // MixHitSounds reports success for an empty list without making a file, and the chart would
    // then ask for voices that don't exist.
    if (samplesByTime.empty())
        return Error{"none of the hit sounds can be heard"};
    return MixHitSounds(inst, samplesByTime, voices, folder, peakPercent);
}

/// The seed is the year, the day and the second, written one after the other.
static void SeedByClock()
{
    const engine::DateTime::Parts now = engine::LocalNow().Split();
    engine::SharedRandom().Seed(unsigned(std::stoul(fmt::format("{}{}{}", now.year, now.day, now.second))));
}

bool BeatmapChartConverter::ConvertToChart(const std::string& songName, const std::string& newName, bool makeVoices,
                                           int peakPercent, const BeatmapConvertSettings&,
                                           const ChartCharacterOptions& options)
{
    displayName = newName;
    const std::string name = CapitalizeFirst(displayName);
    if (!beatmap) {
        engine::LogError("Error while converting {} : Beatmap is null", name);
        return false;
    }
    // The name becomes part of file and folder names below, so it is checked before any path is
    // built from it.
    if (!engine::IsPlainName(name)) {
        engine::LogError("Error while converting {} : Files can't have this name", name);
        return false;
    }
    SeedByClock();
    const BeatmapFolderScanner scanner = BeatmapFolderScanner::ForFolder(SourceFolder());
    engine::LogInfo("Converting {} with {} hitobjects", name, beatmap->HitObjects.size());
    SamplesByTime samplesByTime;
    ChartJsonFileReader chart = MakeChart(songName, options, scanner, samplesByTime);

    std::string music = outputFolder + "/music/" + name + "_";
    if (options.separateSongFolder) {
        // The change lasts beyond this call: another conversion with the same object puts its
        // folder inside this one. The music then lies beside the chart, as Inst.ogg and Voices.ogg
        // without the song's name.
        outputFolder += fmt::format("/{}_{}", name, engine::SharedRandom().Int(0, 1000));
        music = outputFolder + "/";
    }
    if (makeVoices && !samplesByTime.empty()) {
        Outcome made = TakeMusic(music + "Inst.ogg");
        if (made)
            made = MakeVoices(music + "Inst.ogg", music + "Voices.ogg", samplesByTime, peakPercent);
        if (!made)
            engine::LogError("{} has no hit sounds: {}", name, made.Message());
        chart.needsVoices = bool(made);
    }
    return ChartJsonWriter(chart).Write(outputFolder + "/" + engine::ToLower(name) + ".json");
}

} // namespace rvx::beatmaps

/*
 * Builds the beatmap that the converter works on from a parsed osu file. FromFile checks the file,
 * copies its metadata and passes the hit objects in order to Notes, which turns each into a tapped
 * or held note and appends it to HitObjects. The order counts, because a new note is compared with
 * the last two to avoid long runs on one key. Keys come from the position or from a random
 * generator that all beatmaps share.
 */
#include "tools/beatmaps/ConvertedBeatMap.h"

#include "engine/base/Numbers.h"

#include <chrono>
#include <cmath>
#include <ranges>

namespace rvx::beatmaps {

static unsigned MillisecondNow()
{
    using namespace std::chrono;
    return unsigned(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() % 1000);
}

engine::Random ConvertedBeatMap::random(MillisecondNow());

int ConvertedBeatMap::NextRandomExcept(int min, int max, int except)
{
    random.Int(min, max);
    int value;
    // Draws until the value differs, so the range must contain something besides `except`, or the
    // loop wouldn't end.
    do
        value = random.Int(min, max);
    while (value == except);
    return value;
}

TimingPointRef ConvertedBeatMap::GetUninheritedTimingPointAt(int time, const OsuBeatmapFile& file)
{
    // Searches from the back, so the latest matching point wins. With uninherited points at 0 and
    // 5000 and an inherited one at 1000, the time 1200 gets the point at 0. A time before all of
    // them gets the first point of the file, whatever its kind.
    for (const TimingPointRef& point : file.TimingPoints | std::views::reverse)
        if (point->Offset <= time && point->Uninherited)
            return point;
    return file.TimingPoints.at(0);
}

/// Returns the cell of a 3x3 grid in which a position lies. The cells are numbered from the bottom left, like the keys
/// of a keypad. A position exactly at x = 426 or y = 320 counts as the middle cell.
static int GridKey(engine::Vec2 position)
{
    const int column = position.x < 213 ? 0 : position.x < 426 ? 1 : position.x > 426 ? 2 : -1;
    const int row = position.y < 160 ? 2 : position.y < 320 ? 1 : position.y > 320 ? 0 : -1;
    // (300, 100) lies in column 1 and row 2, so its key is 'a' + 7 = 'h'. Coordinates that aren't
    // numbers fail all comparisons and get the middle cell, 'e'.
    return 'a' + (column < 0 || row < 0 ? 4 : row * 3 + column);
}

// Notes

class ConvertedBeatMap::Notes {
public:
    Notes(ConvertedBeatMap& beatmap, OsuBeatmapFile& file) : beatmap(beatmap), file(file)
    {
        isPlacedByHand = file.Source == "ubeat";
    }

    void Add(const HitObjectRef& object);

private:
    static constexpr int Gap = 150, SpinnerGap = 2; ///< milliseconds

    template<class T> std::shared_ptr<T> Make(const HitObjectRef& object, float beatLength);
    Decimal Duration(const BeatmapSliderObject& slider, float beatLength);
    NoteRef FromSlider(const HitObjectRef& object, const BeatmapSliderObject& slider, float beatLength);
    NoteRef FromSpinner(const HitObjectRef& object, const BeatmapSpinnerObject& spinner, float beatLength);
    bool IsRepeatedSoon(const BeatmapNote& note, int gap) const;
    // Remembers the key, so two draws in a row differ. The initial 0 is no key and excludes
    // nothing from the first draw.
    int DrawKey() { return randomKey = NextRandomExcept('a', 'i' + 1, randomKey); }

    ConvertedBeatMap& beatmap;
    OsuBeatmapFile& file;
    bool isPlacedByHand;
    int randomKey = 0;
};

template<class T> std::shared_ptr<T> ConvertedBeatMap::Notes::Make(const HitObjectRef& object, float beatLength)
{
    auto note = std::make_shared<T>();
    note->StartTime = object->Time;
    // The beatmap owns its notes, so this is a plain pointer: it is valid only while the beatmap
    // lives.
    note->Beatmap = &beatmap;
    // Other maps get random keys, and their notes keep the position only for the choice of a lane.
    note->Key = isPlacedByHand ? GridKey(object->Position) : DrawKey();
    note->SourceObject = object;
    note->Position = object->Position;
    note->HitSound = object->HitSound;
    note->NewCombo = object->NewCombo;
    note->BeatLength = beatLength;
    return note;
}

Decimal ConvertedBeatMap::Notes::Duration(const BeatmapSliderObject& slider, float beatLength)
{
    const float ownLength = slider.TimingPoint->BeatLength;
    // An inherited point has a negative beat length that encodes a speed in percent: -50 means 100
    // / 50 = twice as fast.
    const Decimal velocity = ownLength >= 0 ? Decimal(1) : Decimal(std::abs(100 / ownLength));
    // Avoids a division by zero. The 1 stays in the file object, so later sliders use it too.
    if (file.SliderMultiplier == 0)
        file.SliderMultiplier = 1;
    // 200 pixels, passed twice, at multiplier 1 and velocity 2 make 200 * 2 / (1 * 100 * 2) = 2
    // beats. With beats of 500 ms the slider lasts 1000 ms.
    const Decimal beats =
        Decimal(slider.PixelLength) * slider.RepeatCount / (Decimal(file.SliderMultiplier) * 100 * velocity);
    return (beats * Decimal(beatLength)).Abs().Truncated();
}

NoteRef ConvertedBeatMap::Notes::FromSlider(const HitObjectRef& object, const BeatmapSliderObject& slider,
                                            float beatLength)
{
    auto note = Make<BeatmapHoldNote>(object, beatLength);
    note->RepeatCount = slider.RepeatCount;
    // This kind states its own end. For the others, the end follows from the computed duration.
    if (slider.CurveType == SliderCurveType::LONGNOTE) {
        note->SetEndTime(slider.EndTime);
        note->Duration = (Decimal(slider.EndTime) - slider.Time).Abs();
    } else {
        note->Duration = Duration(slider, beatLength);
        note->SetEndTime(note->Duration + slider.Time);
    }
    return note;
}

NoteRef ConvertedBeatMap::Notes::FromSpinner(const HitObjectRef& object, const BeatmapSpinnerObject& spinner,
                                             float beatLength)
{
    auto note = Make<BeatmapHoldNote>(object, beatLength);
    // Replaces the position that Make copied, so in a standard map all spinners share one lane.
    // The key was already chosen from the object's own position or at random.
    note->Position = {320, 240};
    note->Duration = Decimal(spinner.EndTime) - spinner.Time;
    note->SetEndTime(spinner.EndTime);
    return note;
}

/// Returns whether the note has the same key as the last one and follows it too closely.
bool ConvertedBeatMap::Notes::IsRepeatedSoon(const BeatmapNote& note, int gap) const
{
    if (beatmap.HitObjects.empty() || beatmap.HitObjects.back()->Key != note.Key)
        return false;
    const BeatmapNote& last = *beatmap.HitObjects.back();
    const Decimal pause = note.StartTime - last.EndTime();
    // After a held note, a negative pause means an overlap and also counts as too close: if it
    // ends at 2000, a note at 1700 has a pause of -300. After a tapped note only the distance
    // counts, so 300 ms are enough there.
    if (dynamic_cast<const BeatmapHoldNote*>(&last))
        return pause < gap;
    return pause.Abs() < gap;
}

void ConvertedBeatMap::Notes::Add(const HitObjectRef& object)
{
    // The length of the beat comes from an uninherited point. The slider's own point adds only the
    // velocity, in Duration.
    const float beatLength = GetUninheritedTimingPointAt(object->Time, file)->BeatLength;
    NoteRef note;
    int gap = Gap;
    if (const auto* slider = dynamic_cast<const BeatmapSliderObject*>(object.get())) {
        note = FromSlider(object, *slider, beatLength);
    } else if (const auto* spinner = dynamic_cast<const BeatmapSpinnerObject*>(object.get())) {
        note = FromSpinner(object, *spinner, beatLength);
        gap = SpinnerGap;
    } else {
        note = Make<BeatmapTapNote>(object, beatLength);
    }
    const std::vector<NoteRef>& notes = beatmap.HitObjects;
    // Only a third note in a row on one key is changed: c, c, c gets a new last key, but b, c, c
    // stays. This also replaces keys that came from a position.
    if (notes.size() >= 2 && IsRepeatedSoon(*note, gap))
        while (note->Key == notes.back()->Key && note->Key == notes[notes.size() - 2]->Key)
            note->Key = DrawKey();
    beatmap.HitObjects.push_back(note);
}

// The beatmap

void ConvertedBeatMap::TakeMetadata(const OsuBeatmapFile& file)
{
    Artist = file.Artist;
    ApproachRate = file.ApproachRate;
    Creator = file.Creator;
    HPDrainRate = file.HpDrainRate;
    // The slash is added even to an empty name, so none of these three paths is ever empty.
    SongPath = "/" + file.AudioFileName;
    OverallDifficulty = file.OverallDifficulty;
    Title = file.Title;
    Version = file.Version;
    Background = "/" + file.Background;
    Video = "/" + file.Video;
    VideoStartUp = file.VideoStartUp;
    osuBeatmapType = file.Mode;
    TimingPoints = file.TimingPoints;
    SliderMultiplier = file.SliderMultiplier;
    cs = file.CircleSize;
    Tags = file.Tags;
    Osu_Gamemode = file.Mode == 1   ? BeatmapGameMode::Taiko
                   : file.Mode == 2 ? BeatmapGameMode::CTB
                   : file.Mode == 3 ? BeatmapGameMode::Mania
                                    : BeatmapGameMode::Standard;
}

/// Returns the beat length of the timing point that was reached. If it is an inherited one, returns the first beat
/// length in the file.
static float BeatLengthOf(const BeatmapTimingPoint& reached, const OsuBeatmapFile& file)
{
    if (reached.BeatLength > 0)
        return reached.BeatLength;
    for (const TimingPointRef& point : file.TimingPoints)
        if (point->BeatLength > 0)
            return point->BeatLength;
    // Thanks to this, the result is above 0, and MakeSection can divide by it.
    throw std::runtime_error("no timing point has the length of a beat");
}

std::shared_ptr<ConvertedBeatMap> ConvertedBeatMap::FromFile(const std::string& path, bool convertNotes)
{
    auto file = std::make_shared<OsuBeatmapFile>(path, convertNotes);
    if (file->TimingPoints.empty())
        throw std::runtime_error(path + " has no timing points");
    // A file without a version counts as 14. The number is only checked for being readable and
    // isn't kept here.
    if (!engine::ParseInt(file->FormatVersion.value_or("14")))
        throw std::runtime_error(path + " has no readable version");
    auto beatmap = std::make_shared<ConvertedBeatMap>();
    beatmap->isNoteInvented = file->HitObjects.empty();
    // An empty map gets one circle at time 0, so a conversion yields at least one note.
    // isNoteInvented tells it from a real one.
    if (beatmap->isNoteInvented)
        file->HitObjects.push_back(
            std::make_shared<BeatmapCircleObject>(engine::Vec2(), 0, 0, std::vector<int>(), true));
    beatmap->TakeMetadata(*file);
    beatmap->FilePath = path;
    // Shares the file instead of copying it. ChooseLane still reads its circle size and width
    // after the conversion.
    beatmap->SourceFile = file;
    const TimingPointList& points = file->TimingPoints;
    size_t reached = 0;
    if (convertNotes) {
        Notes notes(*beatmap, *file);
        for (const HitObjectRef& object : file->HitObjects) {
            if (reached < points.size() && object->Time < points[reached]->Offset)
                ++reached;
            notes.Add(object);
        }
    }
    // Despite its name, the field holds milliseconds for each beat: 500 stands for 120 beats per
    // minute.
    beatmap->BPM = BeatLengthOf(*points[reached < points.size() ? reached : 0], *file);
    return beatmap;
}

} // namespace rvx::beatmaps

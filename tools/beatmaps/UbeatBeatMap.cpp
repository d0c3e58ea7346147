/*
 * Loads a beatmap from JSON, finds timing points by time and lists the beatmap's values for the
 * log. FromFile reads the outer object first and then the notes, which are a second JSON document
 * stored as text in "objects". The Need helpers turn an absent or malformed value into an
 * exception, so a caller gets a filled beatmap or none. The timing lookups scan the list from one
 * end and stop at the first match, so they count on points sorted by Offset.
 */
#include "tools/beatmaps/UbeatBeatMap.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Numbers.h"

#include <algorithm>
#include <ranges>

namespace rvx::beatmaps {

using engine::Json;

// Reading beatmaps in JSON

static const std::string& NeedText(const Json& json, std::string_view key)
{
    // Lists and objects are refused too, so that AsText is asked only for plain values. The result
    // is a reference, which callers copy or parse while the document still exists.
    const Json& value = json[key];
    if (value.IsList() || value.IsObject() || !value)
        throw std::runtime_error("there is no \"" + std::string(key) + "\"");
    return value.AsText();
}

// Unwraps a parsed number. The key is passed along only so that the message can name the value
// that was wrong.
template<class T> static T Need(std::optional<T> number, std::string_view key)
{
    if (!number)
        throw std::runtime_error("\"" + std::string(key) + "\" is not a number");
    return *number;
}

static int NeedInt(const Json& json, std::string_view key) { return Need(engine::ParseInt(NeedText(json, key)), key); }
static float NeedFloat(const Json& json, std::string_view key)
{
    return Need(engine::ParseFloatStrict(NeedText(json, key)), key);
}

static Json ParseJson(const std::string& text)
{
    engine::Result<Json> json = Json::Parse(text);
    if (!json)
        throw std::runtime_error(json.Message());
    return std::move(*json);
}

// Every type except "Hit" is read as a hold note, which also needs "end" and "length". The length
// is taken as written and isn't computed from start and end.
static NoteRef ReadNote(const Json& json, ubeatBeatMap& beatmap)
{
    NoteRef note;
    if (NeedText(json, "type") == "Hit") {
        note = std::make_shared<BeatmapTapNote>();
    } else {
        auto hold = std::make_shared<BeatmapHoldNote>();
        hold->SetEndTime(NeedInt(json, "end"));
        hold->Duration = NeedInt(json, "length");
        note = hold;
    }
    note->StartTime = NeedInt(json, "start");
    note->Key = NeedInt(json, "location");
    // A plain pointer back to the owner: the note must not use it after the beatmap is gone.
    note->Beatmap = &beatmap;
    return note;
}

std::shared_ptr<ubeatBeatMap> ubeatBeatMap::FromFile(const std::string& path)
{
    const engine::Result<std::string> text = engine::ReadTextFile(path);
    if (!text)
        throw std::runtime_error(text.Message());
    const Json json = ParseJson(*text);
    auto beatmap = std::make_shared<ubeatBeatMap>();
    beatmap->FilePath = path;
    beatmap->ApproachRate = NeedFloat(json, "approachRate");
    beatmap->Artist = NeedText(json, "artist");
    beatmap->Creator = NeedText(json, "creator");
    beatmap->SongPath = NeedText(json, "songPath");
    beatmap->Version = NeedText(json, "version");
    beatmap->Title = NeedText(json, "title");
    beatmap->Background = NeedText(json, "background");
    beatmap->HPDrainRate = NeedFloat(json, "HPDrain");
    beatmap->SleepTime = NeedInt(json, "sleep");
    beatmap->OverallDifficulty = NeedFloat(json, "overallDifficulty");
    beatmap->Video = NeedText(json, "video");
    beatmap->VideoStartUp = NeedInt(json, "videoStartUp");
    const Json notes = ParseJson(NeedText(json, "objects"));
    if (!notes.IsList())
        throw std::runtime_error("\"objects\" isn't a list");
    // The notes keep the order of the list; nothing sorts them here.
    for (const Json& note : notes)
        beatmap->HitObjects.push_back(ReadNote(note, *beatmap));
    return beatmap;
}

// Timing

TimingPointRef ubeatBeatMap::GetTimingPointAt(int64_t time) const
{
    if (!TimingPoints)
        return nullptr;
    // Searching from the back finds the latest point that has begun. With offsets 0, 1000 and
    // 2000, time 1500 gives the one at 1000. If two share an offset, the later in the list wins.
    for (const TimingPointRef& point : *TimingPoints | std::views::reverse)
        if (point->Offset <= time)
            return point;
    // Reached when the time is before all points. The list needs at least one point.
    return TimingPoints->at(0);
}

// Finds the point that sets the beat. With useDefault the time matters only if it is 0, which
// gives a made-up point; any other time gives the first point. Without it, time 0 gives the first
// point and other times are searched.
TimingPointRef ubeatBeatMap::GetBaseTimingPoint(int64_t time, bool useDefault) const
{
    const TimingPointRef& first = TimingPoints.value().at(0);
    if (useDefault && time == 0) {
        // Changes a copy, because the points in the list are shared. The result is a new object
        // that isn't in the list.
        BeatmapTimingPoint start = *first;
        start.Offset = 0;
        start.BeatLength = -100;
        start.Uninherited = true;
        start.Effects = false;
        return std::make_shared<BeatmapTimingPoint>(start);
    }
    if (useDefault || time == 0)
        return first;
    // Points with a negative BeatLength are passed over. With 500 at offset 0 and -50 at offset
    // 1000, time 1500 gives the point at 0.
    for (const TimingPointRef& point : *TimingPoints | std::views::reverse)
        if (point->Offset <= time && point->BeatLength >= 0)
            return point;
    return first;
}

TimingPointRef ubeatBeatMap::FindInheritedTimingPoint(int64_t time) const
{
    // Unlike the other lookups, this one looks ahead: with negative points at 1000 and 2000, time
    // 1500 gives the one at 2000.
    if (TimingPoints)
        for (const TimingPointRef& point : *TimingPoints)
            if (point->BeatLength < 0 && point->Offset >= time)
                return point;
    return nullptr;
}

// For the log

std::string ubeatBeatMap::Describe() const
{
    // Indexed by the value of BeatmapGameMode, so the order must be the same as in the enum.
    static constexpr const char* Modes[] = {"Standard", "Mania", "CTB", "Taiko"};
    using engine::Text;
    // Lists are shown as fixed words, not with their contents. Tags must have an entry to be
    // shown, but breaks and timing points only need to be set, even if empty.
    auto list = [](const char* name, bool isThere) { return std::string(isThere ? name : ""); };
    return "Title: " + Title + " Artist: " + Artist + " Creator: " + Creator + " Version: " + Version +
           " Tags: " + list("list of tags", !Tags.empty()) + " BPM: " + Text(BPM) + " MSPB: " + std::to_string(MSPB) +
           " HitObjects: " + std::to_string(HitObjects.size()) + " SongPath: " + SongPath +
           " HPDrainRate: " + Text(HPDrainRate) + " OverallDifficulty: " + Text(OverallDifficulty) +
           " ApproachRate: " + Text(ApproachRate) + " Background: " + Background + " Video: " + Video +
           " VideoStartUp: " + std::to_string(VideoStartUp) + " SleepTime: " + std::to_string(SleepTime) +
           " Breaks: " + list("list of breaks", bool(Breaks)) +
           " TimingPoints: " + list("list of timing points", bool(TimingPoints)) +
           " osuBeatmapType: " + std::to_string(osuBeatmapType) + " SliderMultiplier: " + Text(SliderMultiplier) +
           " CircleSizeBase: " + Text(CircleSizeBase) + " cs: " + Text(cs) +
           " Osu_Gamemode: " + Modes[int(Osu_Gamemode)] + " CircleSize: " + Text(CircleSize()) +
           " Timing300: " + std::to_string(Timing300) + " Timing100: " + std::to_string(Timing100) +
           " Timing50: " + std::to_string(Timing50) + " FilePath: " + FilePath;
}

} // namespace rvx::beatmaps

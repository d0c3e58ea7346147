/*
 * Reads a beatmap line by line straight into the fields of an OsuBeatmapFile. A line in brackets
 * sets the current section, which decides how the lines after it are understood. The order of
 * sections matters: each hit object looks for its timing point at once, so the timing points must
 * already be there. Functions for single lines just throw a reason, and ReadFile adds the path and
 * line number. Broken input is fatal in some places and skipped or read as 0 in others.
 */
#include "tools/beatmaps/OsuFileParser.h"

#include "engine/base/Files.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>
#include <ranges>
#include <stdexcept>
#include <variant>

namespace rvx::beatmaps {

using engine::Split;
using engine::ToLower;
using engine::Trim;

// Numbers. Text that isn't a number becomes 0, except in the times of notes.

static int ParseInt(std::string_view text) { return engine::ParseInt(text).value_or(0); }

/// Reads the time of a note. Throws if it isn't a number, because a note at a wrong time would sound wrong.
static int ParseTime(std::string_view text)
{
    // Tests whether there is a number, not its value, so a note at 0 is accepted.
    if (const std::optional<int> time = engine::ParseInt(text))
        return *time;
    throw std::runtime_error(fmt::format("\"{}\" isn't the time of a note in whole milliseconds", text));
}

static float ParseDifficultyFloat(std::string_view text) { return engine::ParseFloatStrict(text).value_or(0.0f); }

/// Some editors write endless beats as 1E+308. They become 1, because the rest of the file expects a 1 there.
static float ParseFloat(std::string_view text)
{
    return text.find("1E+") != text.npos ? 1 : ParseDifficultyFloat(text);
}

// Case and surrounding spaces don't matter. Other text, even "2", is false.
static bool ParseBool(std::string_view text)
{
    const std::string word = ToLower(Trim(text));
    return word == "1" || word == "true";
}

SliderCurveType BeatmapSliderObject::ParseCurveType(std::string_view text)
{
    // For a note to hold, the text is its end time and not a letter. That gives NONE, which
    // ParseSlider then replaces.
    const std::string letter = ToLower(Trim(text));
    if (letter.size() != 1)
        return SliderCurveType::NONE;
    switch (letter[0]) {
    case 'b':
        return SliderCurveType::BREZIER;
    case 'c':
        return SliderCurveType::CATMULL;
    case 'l':
        return SliderCurveType::LINEAR;
    case 'p':
        return SliderCurveType::PASSTHROUGH;
    }
    return SliderCurveType::NONE;
}

// The file

void OsuFileParser::ReadFile()
{
    // The size is checked before the text is loaded into memory. If the length can't be found out,
    // reading goes on and ReadTextFile reports the problem.
    if (const engine::Result<int64_t> length = engine::FileLength(path); length && *length > MostBytes)
        throw std::runtime_error(path + " is too large for a beatmap");
    const engine::Result<std::string> text = engine::ReadTextFile(path);
    if (!text)
        throw std::runtime_error(text.Message());

    size_t number = 0, begin = 0;
    while (begin < text->size()) {
        // True from the line after the heading of the hit objects. Nothing behind that heading is
        // read then, not even other sections.
        if (!LoadHitObjects && currentSection == "[hitobjects]")
            return;
        const size_t end = std::min(text->find_first_of("\r\n", begin), text->size());
        const std::string_view line(text->data() + begin, end - begin);
        // "\r\n" counts as one line end, or the line numbers in messages would be doubled. In
        // "a\r\nb", `end` is 1 and the next line begins at 3. After the last line, `begin` lies
        // past the end of the text, which ends the loop.
        begin = end + (text->compare(end, 2, "\r\n") == 0 ? 2 : 1);
        ++number;
        try {
            // Empty lines are skipped but have been counted, so the number matches the one in a
            // text editor.
            if (!Trim(line).empty())
                ParseLine(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}, line {}: {}", path, number, error.what()));
        }
    }
}

// Lines of sections that aren't named here are ignored.
void OsuFileParser::ParseLine(std::string_view line)
{
    if (line.starts_with('[')) {
        currentSection = ToLower(line);
        return;
    }
    // The format line stands above the first section, so it opens a section of its own. The same
    // line is then handled below as a key with a value.
    if (line.starts_with("osu file"))
        currentSection = "osu";
    if (currentSection == "[general]" || currentSection == "[metadata]" || currentSection == "[difficulty]" ||
        currentSection == "osu") {
        ParseKeyValue(line);
    } else if (currentSection == "[events]") {
        const std::vector<std::string> values = Split(Trim(line), ",");
        // The three functions below read values up to index 2 without checking. Each looks at the
        // first value itself, and at most one of them accepts the line.
        if (values.size() < 3)
            return;
        ParseBackgroundEvent(values);
        ParseVideoEvent(values);
        ParseBreakEvent(values);
    } else if (currentSection == "[timingpoints]") {
        ParseTimingPoint(line);
    } else if (currentSection == "[hitobjects]") {
        ParseHitObject(line);
    }
}

// Keys with values

using Field = std::variant<int OsuBeatmapFile::*, float OsuBeatmapFile::*, std::string OsuBeatmapFile::*>;
// The keys are in lower case because ParseKeyValue converts them before the search. The type of
// the member decides how the value is read, so a further key with an int, a float or a string
// needs only a line here. Keys that aren't listed are ignored.
static const std::pair<std::string_view, Field> Fields[] = {
    {"audiofilename", &OsuBeatmapFile::AudioFileName},
    {"audioleadin", &OsuBeatmapFile::AudioLeadIn},
    {"mode", &OsuBeatmapFile::Mode},
    {"title", &OsuBeatmapFile::Title},
    {"artist", &OsuBeatmapFile::Artist},
    {"creator", &OsuBeatmapFile::Creator},
    {"version", &OsuBeatmapFile::Version},
    {"source", &OsuBeatmapFile::Source},
    {"hpdrainrate", &OsuBeatmapFile::HpDrainRate},
    {"circlesize", &OsuBeatmapFile::CircleSize},
    {"overalldifficulty", &OsuBeatmapFile::OverallDifficulty},
    {"approachrate", &OsuBeatmapFile::ApproachRate},
    {"slidermultiplier", &OsuBeatmapFile::SliderMultiplier},
    {"slidertickrate", &OsuBeatmapFile::SliderTickRate},
};

// Exactly one of the three types is held, so the last branch must be the string. A value that
// isn't a number replaces the field with 0.
static void SetField(OsuBeatmapFile& file, Field field, const std::string& value)
{
    if (auto* number = std::get_if<int OsuBeatmapFile::*>(&field))
        file.** number = ParseInt(value);
    else if (auto* real = std::get_if<float OsuBeatmapFile::*>(&field))
        file.** real = ParseDifficultyFloat(value);
    else
        file.*std::get<std::string OsuBeatmapFile::*>(field) = value;
}

/// Returns the digits after "osu file format v", which may be anywhere in the line. Returns "" if there are none.
static std::string VersionIn(const std::string& line)
{
    constexpr std::string_view Before = "osu file format v";
    // Goes on to the next occurrence if no digit follows. For "osu file format v14", `digits` is
    // 17 and `end` is 19, which gives "14".
    for (size_t at = line.find(Before); at != line.npos; at = line.find(Before, at + 1)) {
        const size_t digits = at + Before.size();
        const size_t end = std::min(line.find_first_not_of("0123456789", digits), line.size());
        if (end > digits)
            return line.substr(digits, end - digits);
    }
    return "";
}

void OsuFileParser::ParseKeyValue(std::string_view line)
{
    // Must come before the search for a colon, since the format line usually has none and would be
    // refused.
    if (const std::string lower = ToLower(line); lower.starts_with("osu file")) {
        file.FormatVersion = VersionIn(lower);
        return;
    }
    // Only the first colon separates, so "Title:A:B" has the value "A:B". If a key is repeated,
    // its last value stays.
    const size_t colon = line.find(':');
    if (colon == line.npos)
        throw std::runtime_error("a key without a value");
    const std::string key = Trim(ToLower(line.substr(0, colon))), value = Trim(line.substr(colon + 1));
    if (key == "tags")
        file.Tags = Split(ToLower(value), " ");
    else if (const auto* known = std::ranges::find(Fields, key, &std::pair<std::string_view, Field>::first);
             known != std::end(Fields))
        SetField(file, known->second, value);
}

// Events

static std::string WithoutQuotes(std::string text)
{
    std::erase(text, '"');
    return text;
}

void OsuFileParser::ParseBackgroundEvent(const std::vector<std::string>& values)
{
    if (values[0] != "0")
        return;
    // The ending is compared in lower case, but the name is stored as written, because file names
    // can be case-sensitive. With several pictures, the last one is kept.
    const std::string name = WithoutQuotes(values[2]), lower = ToLower(name);
    if (lower.ends_with(".jpg") || lower.ends_with(".png"))
        file.Background = name;
}

void OsuFileParser::ParseVideoEvent(const std::vector<std::string>& values)
{
    if (values[0] != "Video")
        return;
    // Video,500,"intro.avi" starts the video intro.avi at 500.
    file.Video = WithoutQuotes(values[2]);
    file.VideoStartUp = ParseInt(values[1]);
}

void OsuFileParser::ParseBreakEvent(const std::vector<std::string>& values)
{
    // 2,1000,5000 is a break from 1000 to 5000, with a duration of 4000.
    if (values[0] == "2")
        file.Breaks.push_back({ParseInt(values[1]), ParseInt(values[2])});
}

// Timing

void OsuFileParser::ParseTimingPoint(std::string_view line)
{
    const std::vector<std::string> values = Split(line, ",");
    // A line with two values sets only the time and the beat length; the other fields keep their
    // defaults.
    if (values.size() != 2 && values.size() < 6)
        throw std::runtime_error("a timing point has two values, or six and more");
    // Checked before adding, so exactly MostObjects timing points are allowed.
    if (file.TimingPoints.size() >= MostObjects)
        throw std::runtime_error(fmt::format("more than {} timing points", MostObjects));

    BeatmapTimingPoint point{.Offset = ParseInt(values[0]), .BeatLength = ParseFloat(values[1])};
    if (values.size() >= 6) {
        point.Meter = ParseInt(values[2]);
        point.SampleType = ParseInt(values[3]);
        point.SampleSet = ParseInt(values[4]);
        point.Volume = ParseInt(values[5]);
        // With six values there is no flag, and the sign decides: 500 is uninherited, -50 is
        // inherited. From seven values on, the flag alone counts.
        point.Uninherited = values.size() == 6 ? point.BeatLength > 0 : ParseBool(values[6]);
        point.Effects = values.size() > 7 && ParseBool(values[7]);
    }
    file.TimingPoints.push_back(std::make_shared<BeatmapTimingPoint>(point));
}

/// Returns the last inherited timing point up to this time. If there is none, returns the first timing point of the
/// file.
TimingPointRef OsuFileParser::FindTimingPoint(int time) const
{
    if (file.TimingPoints.empty())
        throw std::runtime_error("there are no timing points before this hit object");
    // Searches backwards in the order of the file, so of two points at the same time the later
    // line wins. With an uninherited point at 0 and inherited ones at 1000 and 5000, a note at
    // 3000 gets the one at 1000. A note at 500 gets the first point of the file.
    for (const TimingPointRef& point : file.TimingPoints | std::views::reverse)
        if (point->Offset <= time && !point->Uninherited)
            return point;
    return file.TimingPoints.front();
}

// Hit objects: x, y, time, type, sound, and values that depend on the type

enum TypeBit { Circle = 1, Slider = 2, NewCombo = 4, Spinner = 8, LongNote = 128 };

// If several bits are set, the first match in this order wins. Type 5 is a circle that starts a
// new combo. Type 4 has no kind of object and gives null, as does a type that isn't a number,
// which was read as 0.
static HitObjectRef MakeHitObject(int type)
{
    if (type & Circle)
        return std::make_shared<BeatmapCircleObject>();
    if (type & Slider)
        return std::make_shared<BeatmapSliderObject>();
    if (type & Spinner)
        return std::make_shared<BeatmapSpinnerObject>();
    return type & LongNote ? std::make_shared<BeatmapSliderObject>() : nullptr;
}

void OsuFileParser::ParseHitObject(std::string_view line)
{
    const std::vector<std::string> values = Split(line, ",");
    // Lines that are too short or have no known type are skipped without a message, unlike a wrong
    // time, which stops the reading.
    if (values.size() < 5)
        return;
    const int type = ParseInt(values[3]);
    const HitObjectRef object = MakeHitObject(type);
    if (!object)
        return;
    if (file.HitObjects.size() >= MostObjects)
        throw std::runtime_error(fmt::format("more than {} hit objects", MostObjects));

    object->Position = {ParseFloat(values[0]), ParseFloat(values[1])};
    WidenBounds(object->Position);
    object->Time = ParseTime(values[2]);
    object->HitSound = ParseInt(values[4]);
    object->NewCombo = type & NewCombo;
    // Has to happen before ParseSlider, which takes the timing point from this member. Because it
    // is done for circles and spinners too, any hit object fails if the file has no timing points
    // yet.
    currentTimingPoint = FindTimingPoint(object->Time);
    // Notes to hold are slider objects as well, so the type bit tells them apart. If both bits are
    // set, it is read as an ordinary slider.
    if (auto* slider = dynamic_cast<BeatmapSliderObject*>(object.get()))
        ParseSlider(*slider, values, !(type & Slider));
    else if (auto* spinner = dynamic_cast<BeatmapSpinnerObject*>(object.get()); spinner && values.size() > 5)
        spinner->EndTime = ParseTime(values[5]);
    file.HitObjects.push_back(object);
}

void OsuFileParser::ParseSlider(BeatmapSliderObject& slider, const std::vector<std::string>& values, bool isLongNote)
{
    // Set before the check of the length, so that even a slider without a curve has its timing
    // point.
    slider.TimingPoint = currentTimingPoint;
    if (values.size() < 6)
        return;
    // "B|100:50|200:80" is a Bézier curve with the points (100, 50) and (200, 80).
    const std::vector<std::string> curve = Split(values[5], "|");
    slider.CurveType = BeatmapSliderObject::ParseCurveType(curve[0]);
    if (isLongNote) {
        slider.CurveType = SliderCurveType::LONGNOTE;
        // The end time stands before the first colon: "2500:0:0:0" ends at 2500. Without a colon,
        // the whole value is taken.
        slider.EndTime = ParseTime(values[5].substr(0, values[5].find(':')));
    }
    // The first piece is the letter. Pieces that aren't two values with a colon between them are
    // left out.
    for (const std::string& piece : curve | std::views::drop(1))
        if (const std::vector<std::string> point = Split(piece, ":"); point.size() == 2)
            slider.CurvePoints.emplace_back(engine::Vec2{ParseFloat(point[0]), ParseFloat(point[1])});
    if (values.size() > 6)
        slider.RepeatCount = ParseInt(values[6]);
    // Only the first six characters count, so 123.456789 is read as 123.45.
    if (values.size() > 7)
        slider.PixelLength = ParseFloat(values[7].substr(0, 6));
}

// The bounds start at 0 and only grow, so the origin is always inside: a single object at x = 100
// gives MinX 0 and MaxX 100.
void OsuFileParser::WidenBounds(engine::Vec2 position)
{
    file.MaxX = std::max(file.MaxX, position.x);
    file.MaxY = std::max(file.MaxY, position.y);
    file.MinX = std::min(file.MinX, position.x);
    file.MinY = std::min(file.MinY, position.y);
}

} // namespace rvx::beatmaps

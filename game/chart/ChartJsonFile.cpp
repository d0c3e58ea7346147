/*
 * Converts between chart files and Note records for the chart tools. Loading parses the file in a
 * background job and turns each element of the root's "notes" list into a Note, stopping at the
 * first value that is wrong. Writing builds the whole text in memory and touches the file only
 * when that has succeeded. Helpers on both sides throw, and the job or MakeText turns the
 * exception into an error.
 */
#include "game/chart/ChartJsonFile.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/JsonWriter.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

#include <cmath>
#include <optional>
#include <stdexcept>

namespace rvx {

using namespace engine;

// Reading. A missing or wrong value throws an exception, which becomes the error of the job.

static const Json& Need(const Json& parent, std::string_view key, bool (Json::*isKind)() const, const char* kind)
{
    const Json& value = parent[key];
    if (!(value.*isKind)())
        throw std::runtime_error("\"" + std::string(key) + "\" is not " + kind);
    return value;
}

// Refuses only missing values, lists and objects, so the caller still has to convert the value and
// check its type.
static const Json& NeedValue(const Json& section, std::string_view key)
{
    const Json& value = section[key];
    if (!value || value.IsList() || value.IsObject())
        throw std::runtime_error("a section has no \"" + std::string(key) + "\"");
    return value;
}

/// Returns the value of a number, or of a text that contains a number.
static double Number(const Json& value)
{
    std::optional<double> number = value.IsText() ? ParseDoubleStrict(value.AsText()) : value.AsDouble();
    if (!number)
        throw std::runtime_error("\"" + value.AsText() + "\" is not a number");
    return *number;
}

static Note ReadSection(const Json& json)
{
    Note section;
    section.lengthInSteps = Number(NeedValue(json, "lengthInSteps"));
    section.bpm = ToInt(Number(NeedValue(json, "bpm")));
    section.changeBPM = NeedValue(json, "changeBPM").AsBool();
    section.mustHitSection = NeedValue(json, "mustHitSection").AsBool();
    section.typeOfSection = ToInt(Number(NeedValue(json, "typeOfSection")));
    for (const Json& entry : Need(json, "sectionNotes", &Json::IsList, "a list")) {
        if (!entry.IsList())
            throw std::runtime_error("an entry of \"sectionNotes\" is not a list");
        // Elements after the third are ignored, and an entry with fewer than three is left out
        // without an error. [1500, 2, 0] becomes time 1500, lane 2 and length 0.
        if (entry.Size() >= 3)
            section.sectionNotes.Add({Number(entry[0]), ToInt(Number(entry[1])), Number(entry[2])});
    }
    return section;
}

static Result<ChartJsonFileReader> ReadChart(const std::string& path)
{
    if (!FileExists(path))
        return Error{"File not found"};
    Result<std::string> text = ReadTextFile(path);
    if (!text)
        return Error{text.Message()};
    // Raw zero bytes are removed before parsing, because JSON doesn't allow them in its text.
    std::erase(*text, '\0');
    Result<Json> root = Json::Parse(*text);
    if (!root)
        return Error{root.Message()};

    ChartJsonFileReader chart;
    const Json& song = (*root)["song"];
    // A missing song name is not refused here, unlike a missing "notes" list, which makes Need
    // throw.
    if (song.IsList() || song.IsObject())
        return Error{"\"song\" is not a text"};
    chart.song = song.AsText();
    for (const Json& section : Need(*root, "notes", &Json::IsList, "a list"))
        chart.notes.push_back(ReadSection(section));
    return chart;
}

Job<ChartJsonFileReader> ChartJsonFileReader::LoadAsync(std::string path)
{
    return RunInBackground([path = std::move(path)] { return ReadChart(path); });
}

// Writing

static int Whole(double value)
{
    double whole = std::trunc(value);
    // The comparison is negated so that NaN is refused too, because every comparison with NaN is
    // false. The cast below would be undefined for values that don't fit into int. 1500.9 becomes
    // 1500, and -1500.9 becomes -1500.
    if (!(std::abs(whole) < 2147483648.0))
        throw std::runtime_error("a time or a length is out of range");
    return int(whole);
}

static void WriteSection(JsonWriter& json, const Note& section, int lengthInSteps,
                         const std::vector<SectionNoteEntry>& entries)
{
    json.BeginObject().Key("lengthInSteps").Number(lengthInSteps).Key("bpm").Number(section.bpm);
    json.Key("changeBPM").Bool(section.changeBPM).Key("mustHitSection").Bool(section.mustHitSection);
    json.Key("typeOfSection").Number(section.typeOfSection).Key("sectionNotes").BeginList();
    for (const SectionNoteEntry& entry : entries)
        json.BeginList().Number(Whole(entry.time)).Number(entry.lane).Number(Whole(entry.length)).EndList();
    json.EndList().EndObject();
}

/// Returns the sections as JSON, with an additional empty section in front of them.
static std::string MakeSections(const std::vector<Note>& notes)
{
    JsonWriter json;
    json.BeginList();
    // The additional section takes its tempo, side and type from the first real one, but is always
    // 16 steps long. front() needs a non-empty list, which MakeText checks before the call.
    WriteSection(json, notes.front(), 16, {});
    for (const Note& section : notes)
        WriteSection(json, section, Whole(section.lengthInSteps), section.sectionNotes.entries);
    return json.EndList().Take();
}

Result<std::string> ChartJsonWriter::MakeText() const
{
    if (chart.notes.empty())
        return Error{"the chart has no sections"};
    try {
        std::string sections = MakeSections(chart.notes);
        JsonWriter json;
        json.BeginObject().Key("song").BeginObject();
        json.Key("song").Text(chart.song).Key("player1").Text(chart.player1).Key("player2").Text(chart.player2);
        json.Key("needsVoices").Bool(chart.needsVoices).Key("sectionLengths").BeginList().EndList();
        // The count leaves out the additional section: for 8 sections this writes 8, while the
        // list in `sections` has 9.
        json.Key("sections").Number(int(chart.notes.size())).Key("notes").Raw(sections);
        json.Key("bpm").Number(chart.notes.front().bpm).Key("speed").Fraction(chart.speed).EndObject();
        // The same list is written a second time beside "song", so the root has its own "notes".
        json.Key("notes").Raw(sections).EndObject();
        std::string text = json.Take();
        std::erase(text, ' '); // also in names, because other readers of such files expect no spaces
        return text;
    } catch (const std::exception& error) {
        return Error{error.what()};
    }
}

bool ChartJsonWriter::Write(const std::string& path) const
{
    Result<std::string> text = MakeText();
    Outcome written = text ? WriteFile(path, *text) : Outcome(Error{text.Message()});
    if (!written)
        LogError("{} was not written: {}", path, written.Message());
    return bool(written);
}

} // namespace rvx

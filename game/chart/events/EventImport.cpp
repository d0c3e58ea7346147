/*
 * Converts the JSON of a song's events to NoteEventData, in the order of the file. The constructor
 * parses the text, then OfSections or OfGroups walks the nested lists with ForEach, which passes
 * on only elements of the expected kind. The collected list is handed to the caller.
 */
#include "game/chart/events/EventImport.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

// Meant for a single read: both reading methods move the collected events out of the object.
class EventReader {
public:
    explicit EventReader(const TextAsset& file) : name(file.name)
    {
        // If parsing fails, the error is logged and content keeps its default value.
        Result<Json> parsed = Json::Parse(file.text);
        if (parsed)
            content = std::move(*parsed);
        else
            LogError("Events of {}: {}", name, parsed.Message());
    }

    std::vector<NoteEventData> OfSections(bool hasFileTags)
    {
        ForEach(content["song"]["notes"], "section", Json::Kind::Object, [&](const Json& section, std::string place) {
            // The side is set once per section and applies to each event in it.
            const bool isPlayers = section["mustHitSection"].AsBool();
            ForEach(section["sectionNotes"], place + "event", Json::Kind::List, [&](const Json& note, std::string) {
                // For the event "Change Character" with the values dad and pip, the file tag is
                // "Change Character-dad-pip". The other form is the name alone, written as JSON,
                // so its quotes have to be removed.
                std::string tag = hasFileTags ? FileTag(note, 2) : note[2].Write();
                if (!hasFileTags)
                    std::erase(tag, '"');
                events.emplace_back(SongEvent{note[1].AsInt(), std::move(tag), note[2].AsText(), note[3].AsText(),
                                              note[4].AsText(), note[5].AsText(), isPlayers},
                                    Seconds(note[0]));
            });
        });
        return std::move(events);
    }

    std::vector<NoteEventData> OfGroups()
    {
        ForEach(content["song"]["events"], "group", Json::Kind::List, [&](const Json& group, std::string place) {
            ForEach(group[1], place + "event", Json::Kind::List, [&](const Json& event, std::string) {
                // Groups carry neither a note number nor a side, so these events get -1 and true.
                // An event without a fourth element has an empty third value.
                events.emplace_back(SongEvent{-1, FileTag(event, 0), event[0].AsText(), event[1].AsText(),
                                              event[2].AsText(), event.Size() > 3 ? event[3].Write() : "", true},
                                    Seconds(group[0]));
            });
        });
        return std::move(events);
    }

private:
    // Files count in milliseconds, so 2500 becomes 2.5.
    static float Seconds(const Json& milliseconds) { return milliseconds.AsFloat() / 1000; }
    static std::string FileTag(const Json& event, size_t first)
    {
        // The name is at index 2 in a chart and at 0 in an event file; with the right start, both
        // give the same tag for the same event.
        return event[first].AsText() + "-" + event[first + 1].AsText() + "-" + event[first + 2].AsText();
    }

    /// Calls `handle` for each element that is of this kind, and logs the others. Places in messages are counted from
    /// 1.
    template<class F> void ForEach(const Json& list, const std::string& what, Json::Kind kind, F handle)
    {
        // A value that tests as false isn't reported here but goes on to the loop.
        if (list && !list.IsList())
            return Report(what + "s", "expected a list");
        // A wrong element doesn't stop the loop. The place of the outer element is part of `what`,
        // so the third event of the second section is reported as "section 2, event 3".
        for (size_t i = 0; i < list.Size(); ++i)
            if (list[i].GetKind() == kind)
                handle(list[i], fmt::format("{} {}, ", what, i + 1));
            else
                Report(fmt::format("{} {}", what, i + 1),
                       kind == Json::Kind::List ? "expected a list" : "expected an object");
    }
    void Report(const std::string& place, const std::string& problem) const
    {
        LogWarning("Events of {}: {}: {} (left out)", name, place, problem);
    }

    std::string name;
    Json content;
    std::vector<NoteEventData> events;
};

} // namespace

std::vector<NoteEventData> EventsOfChart(const TextAsset& chart, bool hasFileTags)
{
    // Each call makes its own reader, so no events carry over from another file.
    return EventReader(chart).OfSections(hasFileTags);
}

std::vector<NoteEventData> EventsOfFile(const TextAsset& file) { return EventReader(file).OfGroups(); }

} // namespace rvx

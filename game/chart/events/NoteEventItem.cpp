/*
 * Turns one occurrence of a song event into an item for the stage, and tells whether an item fits
 * a given cause. The constructor cleans the values, derives the action from the event's name and
 * fills the mapping values, which can differ from the original ones. The moments go through
 * AddSorted, which keeps their lists ascending and without duplicates.
 */
#include "game/chart/events/NoteEventItem.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/chart/events/NoteEventData.h"
#include "game/data/DebugLog.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(NoteEventType, GENERATE_NOTE, TOUCHED_NOTE, DATA_MUSIC_TRIGGER, MISS_NOTE, NONE)
DESCRIBE_ENUM(NoteTriggerType, None, Add_Camera_Zoom, Play_Animation, Change_Character, Lyric, Screen_Shake,
              Change_Scroll_Speed, Add_Map_Zoom, Set_Cam_Zoom)

DESCRIBE(EventItem) { FIELDS(name, eventType, onTrigger, delayTime) }

DESCRIBE(NoteEventItem)
{
    OPEN_CLASS()
    BASES(EventItem)
    FIELDS(noteID, noteTag, eventName, eventData1, eventData2, eventData3, mappingEventData1, mappingEventData2)
    FIELDS(mappingEventData3, mappingEventData2List, mustHitSection, triggerType, ignoreGenerateNote, startTimes)
    FIELDS(curSteps, curBeats)
}

// The names of the enum are the lookup table: "Set Cam Zoom" becomes "Set_Cam_Zoom" and is found.
// Renaming an enum value therefore cuts it off from the events in charts and scripts. Unknown
// names give None.
static NoteTriggerType TriggerOf(std::string name)
{
    std::ranges::replace(name, ' ', '_');
    const EnumInfo::Entry* entry = TypeOf<NoteTriggerType>().enumInfo().Find(name);
    return entry ? NoteTriggerType(entry->value) : NoteTriggerType::None;
}

/// Removes spaces and quotes around a text, because the last value in event files is JSON in quotes.
static std::string Unquoted(const std::string& text)
{
    std::string trimmed = Trim(text);
    // A single quote character is both front and back, so the size is tested first. Only the outer
    // pair is removed, and quotes inside the JSON stay.
    if (trimmed.size() >= 2 && trimmed.front() == '"' && trimmed.back() == '"')
        return trimmed.substr(1, trimmed.size() - 2);
    return trimmed;
}

// The mapping values are copied from the cleaned members, which works because eventData1 to
// eventData3 are declared before them. The tag stays exactly as it was written, because Matches
// compares it whole.
NoteEventItem::NoteEventItem(const NoteEventData& event)
    : noteID(event.id), noteTag(event.tag), eventName(Trim(event.eventName)), eventData1(Unquoted(event.eventData1)),
      eventData2(Unquoted(event.eventData2)), eventData3(Unquoted(event.eventData3)), mappingEventData1(eventData1),
      mappingEventData2(eventData2), mappingEventData3(eventData3), mustHitSection(event.mustHitSection),
      triggerType(TriggerOf(event.eventName))
{
    name = event.tag;
    eventType = NoteEventType::DATA_MUSIC_TRIGGER;
    // The play expects "seconds,strength" in the first value for the stage, and in the second value for the camera. In
    // scripts this text was split at its comma, and `cameraShake` has the strength before the seconds.
    if (triggerType == NoteTriggerType::Screen_Shake && (eventData1 + eventData2).find(',') == std::string::npos) {
        // `cameraShake('camGame', 0.01, 0.5)` arrives as "0.01" and "0.5" and becomes "0.5,0.01".
        // A triggerEvent with '0.5,0.01' was split into "0.5" and "0.01" and is joined again in
        // the same order.
        const bool isInOrder = event.tag.starts_with("triggerEvent");
        mappingEventData1 = isInOrder ? eventData1 + "," + eventData2 : eventData2 + "," + eventData1;
        mappingEventData2.clear();
    }
    // Unused moments are -1 and are dropped here. An event at step 0 keeps only its start time.
    AddStartTime(event.startTime);
    AddCurStep(event.curStep);
    AddCurBeat(event.curBeat);
    DebugLog::Log("NoteEventItem: {}", ToString());
}

// The binary search needs a list that is already ascending, so code that fills these lists in
// another way must sort them too.
template<class T> static void AddSorted(std::vector<T>& list, T value, T least)
{
    auto place = std::ranges::lower_bound(list, value);
    if (value >= least && (place == list.end() || *place != value))
        list.insert(place, value);
}

void NoteEventItem::AddStartTime(float seconds) { AddSorted(startTimes, seconds, 0.0f); }
void NoteEventItem::AddCurStep(int step) { AddSorted(curSteps, step, 1); }
void NoteEventItem::AddCurBeat(int beat) { AddSorted(curBeats, beat, 1); }

std::string NoteEventItem::FormatTimeList(const std::vector<float>& times)
{
    std::string text;
    for (float time : times)
        text += (text.empty() ? "" : ",") + Text(time);
    return text;
}

// Must be called again after eventName or a mapping value changes. Empty values keep their "_":
// "Set Cam Zoom", "1.2" and "0.5" give "Set Cam Zoom_1.2_0.5_".
void NoteEventItem::UpdateNoteTag()
{
    noteTag = fmt::format("{}_{}_{}_{}", eventName, mappingEventData1, mappingEventData2, mappingEventData3);
}

// ID_FOR_ALL_NOTE replaces only the comparison of the id. The cause, the tag and the side must
// still be equal.
bool NoteEventItem::Matches(NoteEventType type, int id, std::string_view tag, bool isPlayers) const
{
    return eventType == type && (noteID == ID_FOR_ALL_NOTE || noteID == id) && noteTag == tag &&
           mustHitSection == isPlayers;
}

// Contains the start times but not the steps and beats, so an item without a known time shows an
// empty list at the end.
std::string NoteEventItem::ToString() const
{
    auto flag = [](bool value) { return value ? "True" : "False"; };
    return fmt::format("name = {} - eventType = {} - noteID = {} - noteTag = {} - eventName = {}"
                       " - mappingEventData1 = {} - mappingEventData2 = {} - mappingEventData3 = {}"
                       " - mustHitSection = {} - triggerType = {} - ignoreGenerateNote = {} - startTimes = {}",
                       name, TypeOf<NoteEventType>().enumInfo().Text(int64_t(eventType)), noteID, noteTag, eventName,
                       mappingEventData1, mappingEventData2, mappingEventData3, flag(mustHitSection),
                       TypeOf<NoteTriggerType>().enumInfo().Text(int64_t(triggerType)), flag(ignoreGenerateNote),
                       FormatTimeList(startTimes));
}

} // namespace rvx

/*
 * Turns one event into the events that the table lists for its name. GetMappingNotes searches the
 * table, ExpandEventItem builds one item per template, and FillTemplate works out each value. The
 * last match stays in the mapping object, so a call changes its state.
 */
#include "game/chart/events/AutoEventMapping.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"

#include <array>

namespace rvx {

using namespace engine;

DESCRIBE(AutoEvent) { FIELDS(eventName, mappingEventItems) }

DESCRIBE(AutoEventMapping)
{
    FIELDS(autoEvents, link)
    RUNTIME(tempNoteEventItem, tempNoteEventItems)
}

// The order matters: the value at index 0 is the one that "$1" refers to.
static constexpr std::array Values{&NoteEventItem::mappingEventData1, &NoteEventItem::mappingEventData2,
                                   &NoteEventItem::mappingEventData3};

/// Returns the value of the new item at this position. If the text contains different placeholders, like "$1" and "$2",
/// only the first one is replaced. Placeholders in the inserted value aren't replaced.
static std::string FillTemplate(const std::string& text, const NoteEventItem& source, size_t position)
{
    const std::string& own = source.*Values[position];
    LogInfo("sourceEventDatas: {} - {}", own, text);
    const size_t mark = text.find('$');
    if (mark == std::string::npos)
        return text.empty() ? own : text;
    // Only one digit is read, so "$12" means "$1" followed by a 2. A "$" at the very end gives an
    // empty digit, which is caught below.
    const std::string digit = text.substr(mark + 1, 1);
    if (digit.empty() || digit[0] < '0' || digit[0] > '9') {
        LogError("Invalid index: {}", digit);
        return own;
    }
    const int index = digit[0] - '0';
    LogInfo("index: {} - {}", digit, index);
    // "$0" and "$4" to "$9" drop the whole text: "$4,0.1" becomes the source's value at this
    // position, without ",0.1".
    if (index < 1 || index > int(Values.size()))
        return own;
    const std::string& chosen = source.*Values[size_t(index - 1)];
    LogInfo("mapingEventDatas: {} - {} - {}", text, index, chosen);
    // With a second value of 0.5, "$2,0.1" becomes "0.5,0.1".
    return Replace(text, "$" + digit, chosen);
}

std::vector<NoteEventItemRef> AutoEvent::ExpandEventItem(const NoteEventItem& source) const
{
    std::vector<NoteEventItemRef> items;
    for (const NoteEventItemRef& pattern : mappingEventItems) {
        if (!pattern)
            continue;
        auto item = std::make_shared<NoteEventItem>();
        item->eventName = pattern->eventName;
        item->name = pattern->name;
        item->noteID = pattern->noteID;
        // The source supplies values only; names and note id come from the template.
        for (size_t i = 0; i < Values.size(); ++i)
            (*item).*Values[i] = FillTemplate((*pattern).*Values[i], source, i);
        item->UpdateNoteTag();
        items.push_back(std::move(item));
    }
    return items;
}

std::vector<NoteEventItemRef> AutoEventMapping::GetMappingNotes(const NoteEventItemRef& source)
{
    std::vector<NoteEventItemRef> items;
    bool isKnown = false;
    // Entries with the same event name all add their items, in table order. A null source matches
    // nothing, so the code after the isKnown check can dereference it.
    for (const AutoEvent& event : autoEvents)
        if (source && event.eventName == source->eventName) {
            isKnown = true;
            for (NoteEventItemRef& item : event.ExpandEventItem(*source))
                items.push_back(std::move(item));
        }
    if (!isKnown)
        return items;
    // An unknown event returns earlier and leaves the previous match in place. A known one without
    // templates stores an empty list.
    tempNoteEventItem = source;
    tempNoteEventItems = items;
    LogInfo("GetMappingNotes: {} - {}", source->eventName, items.size());
    return items;
}

} // namespace rvx

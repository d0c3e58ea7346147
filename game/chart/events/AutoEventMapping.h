/// Creates several events from a single one. This data asset lists the templates for the new events, by the name of the
/// original event.
///
///     AutoEventMapping  autoEvents=[{eventName=Drop  mappingEventItems=[
///         {eventName="Add Camera Zoom"  noteID=-1  mappingEventData1=$1}
///         {eventName="Screen Shake"  noteID=-1  mappingEventData1="$2,0.1"}]}]
#pragma once

#include "engine/object/Asset.h"
#include "game/chart/events/NoteEventItem.h"

namespace rvx {

struct AutoEvent {
    void Describe(engine::Describer&);

    std::string eventName;
    std::vector<NoteEventItemRef> mappingEventItems;

    /// Returns a new item for each template. If a value of the template is empty, the item gets the source's value.
    /// "$2" in a value is replaced by the second value of the source.
    std::vector<NoteEventItemRef> ExpandEventItem(const NoteEventItem& source) const;
};

class AutoEventMapping : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<AutoEvent> autoEvents;
    std::string link = "docs/stage-events.md"; ///< page that explains the events
    /// The last source that GetMappingNotes found in the table, and the result.
    NoteEventItemRef tempNoteEventItem;
    std::vector<NoteEventItemRef> tempNoteEventItems;

    std::vector<NoteEventItemRef> GetMappingNotes(const NoteEventItemRef& source);
};

} // namespace rvx

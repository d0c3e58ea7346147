/// Makes several events of one: a table of templates by the name of an event, in a data asset.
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

    /// A new item for each template. An empty value of a template keeps the source's; "$2" in it is the source's
    /// second.
    std::vector<NoteEventItemRef> ExpandEventItem(const NoteEventItem& source) const;
};

class AutoEventMapping : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<AutoEvent> autoEvents;
    std::string link = "docs/stage-events.md"; ///< where the events are explained
    NoteEventItemRef tempNoteEventItem;        ///< the last one with events, and what it gave
    std::vector<NoteEventItemRef> tempNoteEventItems;

    std::vector<NoteEventItemRef> GetMappingNotes(const NoteEventItemRef& source);
};

} // namespace rvx

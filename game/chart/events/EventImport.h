/// Reads the events of a song from files. Wrong entries are logged and left out.
///
/// A chart of events has the same structure as a chart of notes, but with names in the place of lengths:
///
///     {"song":{"notes":[{"mustHitSection":true,"sectionNotes":[[2500,-1,"Change Character","dad","pip"]]}]}}
///
/// An event file groups the events by their time, which is also in milliseconds:
///
///     {"song":{"events":[[2500,[["Change Character","dad","pip"],["Add Camera Zoom","0.02",""]]]]}}
#pragma once

#include "engine/scene/Package.h"
#include "game/chart/events/NoteEventData.h"

namespace rvx {

/// If `hasFileTags` is true, each event gets the tag that it would have in an event file: name-value1-value2.
std::vector<NoteEventData> EventsOfChart(const engine::TextAsset& chart, bool hasFileTags);
std::vector<NoteEventData> EventsOfFile(const engine::TextAsset& file);

} // namespace rvx

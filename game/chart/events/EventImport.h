/// Reads the events of a song from files. What is wrong in a file is named in the log; the rest of it counts.
///
/// A chart of events is built like one of notes, with names in the place of lengths:
///
///     {"song":{"notes":[{"mustHitSection":true,"sectionNotes":[[2500,-1,"Change Character","dad","pip"]]}]}}
///
/// An event file groups them by their time, in milliseconds as well:
///
///     {"song":{"events":[[2500,[["Change Character","dad","pip"],["Add Camera Zoom","0.02",""]]]]}}
#pragma once

#include "engine/scene/Package.h"
#include "game/chart/events/NoteEventData.h"

namespace rvx {

/// With `hasFileTags` an event has the tag that it would have in an event file: name-value1-value2.
std::vector<NoteEventData> EventsOfChart(const engine::TextAsset& chart, bool hasFileTags);
std::vector<NoteEventData> EventsOfFile(const engine::TextAsset& file);

} // namespace rvx

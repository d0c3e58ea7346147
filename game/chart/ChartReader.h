/// Reads chart files of both layouts. A chart either reads as a whole or tells what is wrong with it and where.
#pragma once

#include "engine/base/Result.h"
#include "game/chart/BoxBaseData.h"
#include "game/chart/ChartRecords.h"

#include <string_view>
#include <vector>

namespace rvx {

/// The present layout: sections, times in milliseconds.
struct SectionChart {
    LevelSong level;
    std::vector<BoxBaseData> notes; ///< in the order of the file
};
/// The older one: tracks, times in seconds, keys of two characters.
struct TrackChart {
    int minLength = 0;
    int numNote = 0;
    int bpm = 0;
    float offsetSpeed = 0;
    std::vector<BoxBaseData> notes;
};

/// No number tells the layouts apart, only this word anywhere in the text.
inline bool IsSectionChart(std::string_view text) { return text.find("sectionNotes") != text.npos; }

engine::Result<SectionChart> ReadSectionChart(std::string_view text);
engine::Result<TrackChart> ReadTrackChart(std::string_view text);

} // namespace rvx

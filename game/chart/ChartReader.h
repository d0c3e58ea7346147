/// Reads chart files of both formats. If any part of a chart is wrong, returns an error that says what is wrong and
/// where.
#pragma once

#include "engine/base/Result.h"
#include "game/chart/BoxBaseData.h"
#include "game/chart/ChartRecords.h"

#include <string_view>
#include <vector>

namespace rvx {

/// A chart in the current format, which has sections. Times in its file are milliseconds.
struct SectionChart {
    LevelSong level;
    std::vector<BoxBaseData> notes; ///< in the order of the file
};
/// A chart in the older format, which has tracks. Times in its file are seconds, and most keys are abbreviated to two
/// characters.
struct TrackChart {
    int minLength = 0;
    int numNote = 0;
    int bpm = 0;
    float offsetSpeed = 0;
    std::vector<BoxBaseData> notes;
};

/// Returns true for the current format. Charts have no version number, so this searches the text for a word that the
/// older format doesn't use.
inline bool IsSectionChart(std::string_view text) { return text.find("sectionNotes") != text.npos; }

engine::Result<SectionChart> ReadSectionChart(std::string_view text);
engine::Result<TrackChart> ReadTrackChart(std::string_view text);

} // namespace rvx

/// A beatmap file in the osu! format, converted to notes: circles become notes to tap, sliders and spinners notes to
/// hold.
#pragma once

#include "engine/base/Random.h"
#include "tools/beatmaps/OsuBeatmapFile.h"
#include "tools/beatmaps/UbeatBeatMap.h"

namespace rvx::beatmaps {

class ConvertedBeatMap : public ubeatBeatMap {
public:
    /// Throws an exception with the reason if the file can't be used.
    static std::shared_ptr<ConvertedBeatMap> FromFile(const std::string& path, bool convertNotes);

    std::shared_ptr<OsuBeatmapFile> SourceFile;
    bool isNoteInvented = false; ///< the file has no notes, so one was added

    static TimingPointRef GetUninheritedTimingPointAt(int time, const OsuBeatmapFile& file);
    static int NextRandomExcept(int min, int max, int except); ///< from `min` to `max` - 1
    /// Returns the milliseconds that a slider takes at the usual speed.
    static float SliderDuration(float multiplier, float beatLength, float pixelLength)
    {
        return pixelLength / multiplier * beatLength / 100;
    }

private:
    class Notes;

    void TakeMetadata(const OsuBeatmapFile& file);

    static engine::Random random;
};

} // namespace rvx::beatmaps

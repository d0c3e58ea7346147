/// A beatmap file in the osu! format, with a note for each hit object: circles are tapped, sliders and spinners held.
#pragma once

#include "engine/base/Random.h"
#include "tools/beatmaps/OsuBeatmapFile.h"
#include "tools/beatmaps/UbeatBeatMap.h"

namespace rvx::beatmaps {

class ConvertedBeatMap : public ubeatBeatMap {
public:
    /// Throws what is wrong with the file.
    static std::shared_ptr<ConvertedBeatMap> FromFile(const std::string& path, bool convertNotes);

    std::shared_ptr<OsuBeatmapFile> SourceFile;

    static TimingPointRef GetUninheritedTimingPointAt(int time, const OsuBeatmapFile& file);
    static int NextRandomExcept(int min, int max, int except); ///< below `max`
    /// Milliseconds of a slider at the usual speed.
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

/// The contents of a beatmap file in the osu! format.
#pragma once

#include "tools/beatmaps/HitObjects.h"

#include <optional>
#include <string>
#include <vector>

namespace rvx::beatmaps {

class OsuBeatmapFile {
public:
    /// Throws an exception with the reason if the file can't be read.
    OsuBeatmapFile(const std::string& path, bool loadHitObjects);

    std::string Describe() const; ///< all fields, each on its own line

    std::optional<std::string> FormatVersion;
    std::string AudioFileName;
    int AudioLeadIn = 0;
    int PreviewTime = 0;
    bool Countdown = false;
    std::string SampleSet;
    float StackLeniency = 0;
    int Mode = 0; ///< 0 standard, 1 taiko, 2 catch, 3 mania
    bool LetterBoxInBreaks = false;
    bool WidescreenStoryboard = false;
    std::string Video;
    int64_t VideoStartUp = 0;
    std::vector<BeatmapBreakPeriod> Breaks;
    std::vector<int> Bookmarks;
    float DistanceSpacing = 0;
    int BeatDivisor = 0;
    int GridSize = 0;
    float TimelineZoom = 0;
    std::string Title, Artist, Creator;
    std::string Version; ///< the name of the difficulty
    std::string Source;
    std::vector<std::string> Tags;
    int BeatmapID = 0, BeatmapSetID = 0;
    float HpDrainRate = 0, CircleSize = 0, OverallDifficulty = 0, ApproachRate = 0;
    float SliderMultiplier = 0, SliderTickRate = 0;
    TimingPointList TimingPoints; ///< in the order of the file, like the hit objects
    std::vector<BeatmapColour> Colours;
    std::vector<HitObjectRef> HitObjects;
    std::string Background;
    bool LoadHitObjects = false;
    float MaxX = 0, MaxY = 0, MinX = 0, MinY = 0; ///< the area of the hit objects and the origin
};

} // namespace rvx::beatmaps

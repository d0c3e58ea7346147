/// One difficulty of a song, as the importer uses it.
#pragma once

#include "tools/beatmaps/BeatmapNote.h"

#include <optional>
#include <string>
#include <vector>

namespace rvx::beatmaps {

enum class BeatmapGameMode { Standard, Mania, CTB, Taiko };

class ubeatBeatMap {
public:
    ubeatBeatMap() = default;
    ubeatBeatMap(const ubeatBeatMap&) = delete; ///< its notes have pointers to it
    virtual ~ubeatBeatMap() = default;

    /// Reads a beatmap in this class's own JSON format. Throws an exception with the reason if something is wrong with
    /// it.
    static std::shared_ptr<ubeatBeatMap> FromFile(const std::string& path);

    int Id = 0;
    std::string Title, Artist, Creator;
    std::string Version; ///< the name of the difficulty
    std::vector<std::string> Tags;
    float BPM = 0; ///< not beats a minute, but the milliseconds of a beat
    int64_t MSPB = 0;
    std::vector<NoteRef> HitObjects;
    std::string SongPath;
    float HPDrainRate = 0, OverallDifficulty = 0, ApproachRate = 0;
    std::string Background, Video;
    int64_t VideoStartUp = 0;
    int SleepTime = 0;
    std::optional<std::vector<BeatmapBreakPeriod>> Breaks;
    std::optional<TimingPointList> TimingPoints; ///< not set if the beatmap was read from JSON
    int osuBeatmapType = 0;
    float SliderMultiplier = 0;
    float CircleSizeBase = 3, cs = 0;
    float CircleSize() const { return std::max(cs, CircleSizeBase); }
    void SetCircleSize(float size) { cs = size; }
    BeatmapGameMode Osu_Gamemode = BeatmapGameMode::Standard;
    std::string FilePath;
    static constexpr int Timing300 = 0, Timing100 = 0, Timing50 = 0;

    // If TimingPoints isn't set, GetBaseTimingPoint throws, and the other two return null.
    TimingPointRef GetTimingPointAt(int64_t time) const; ///< the last one up to this time, or else the first of all
    TimingPointRef GetBaseTimingPoint(int64_t time, bool useDefault) const;
    TimingPointRef FindInheritedTimingPoint(int64_t time) const; ///< the first one from this time on

    std::string Describe() const;
};

} // namespace rvx::beatmaps

/// Reads the text of a beatmap file into an OsuBeatmapFile. Ignores colours, the editor's values and storyboards.
#pragma once

#include "tools/beatmaps/OsuBeatmapFile.h"

#include <string>
#include <string_view>

namespace rvx::beatmaps {

class OsuFileParser {
public:
    static constexpr int64_t MostBytes = 16 << 20;
    /// Also limits the timing points, because each hit object searches them.
    static constexpr size_t MostObjects = 20'000;

    OsuFileParser(std::string path, OsuBeatmapFile& file, bool loadHitObjects)
        : file(file), path(std::move(path)), LoadHitObjects(loadHitObjects)
    {}

    /// Throws if a line can't be understood, or if the time of a note isn't a number. Other values that can't be read
    /// become 0.
    void ReadFile();

private:
    void ParseLine(std::string_view line);
    void ParseKeyValue(std::string_view line);
    void ParseBackgroundEvent(const std::vector<std::string>& values);
    void ParseVideoEvent(const std::vector<std::string>& values);
    void ParseBreakEvent(const std::vector<std::string>& values);
    void ParseTimingPoint(std::string_view line);
    void ParseHitObject(std::string_view line);
    void ParseSlider(BeatmapSliderObject& slider, const std::vector<std::string>& values, bool isLongNote);
    void WidenBounds(engine::Vec2 position);
    TimingPointRef FindTimingPoint(int time) const;

    OsuBeatmapFile& file;
    std::string path;
    TimingPointRef currentTimingPoint; ///< of the last hit object
    bool LoadHitObjects;
    std::string currentSection = "version";
};

} // namespace rvx::beatmaps

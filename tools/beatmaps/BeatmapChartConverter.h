/// Makes a song's chart of a beatmap, and a track of its hit sounds.
///
///     BeatmapChartConverter converter("waltz/waltz.osu", "out");
///     converter.ConvertToChart("Waltz", "waltz", true, 90, {}, {}); // out/waltz.json, out/music/Waltz_Voices.ogg
#pragma once

#include "game/chart/ChartJsonFile.h"
#include "tools/beatmaps/BeatmapFolderScanner.h"
#include "tools/beatmaps/ConvertedBeatMap.h"
#include "tools/beatmaps/FfmpegAudioTool.h"

#include <set>
#include <string>

namespace rvx::beatmaps {

/// Callers may hand one over; nothing is read from it.
struct BeatmapConvertSettings {
    int first = 0, second = 400, third = 1;
};

class BeatmapChartConverter {
public:
    /// Throws what is wrong with the beatmap.
    BeatmapChartConverter(std::string sourcePath, std::string outputFolder);

    int stepsPerSection = 16;
    std::shared_ptr<ConvertedBeatMap> beatmap;
    std::string outputFolder; ///< charts with a folder of their own move it there
    std::string sourcePath;
    std::string displayName; ///< of the last conversion

    /// False when there is no chart; the log tells why. Without its hit sounds a chart is still one, that needs no
    /// voices.
    bool ConvertToChart(const std::string& songName, const std::string& displayName, bool makeVoices, int peakPercent,
                        const BeatmapConvertSettings& settings, const ChartCharacterOptions& options);

    /// The chart with a section for each note, and what is heard when.
    ChartJsonFileReader MakeChart(const std::string& songName, const ChartCharacterOptions& options,
                                  const BeatmapFolderScanner& scanner, SamplesByTime& samplesByTime);
    int ChooseLane(float x, float y, int hitSound);

    /// The beatmap's music as the instruments' track, unless there is one.
    engine::Outcome TakeMusic(const std::string& inst) const;

    static std::string CapitalizeFirst(const std::string& text); ///< throws when there is none
    static engine::Outcome MixHitSounds(const std::string& instPath, const SamplesByTime& samplesByTime,
                                        const std::string& voicesPath, const std::string& sourceFolder,
                                        int peakPercent);

private:
    class Samples;

    Note MakeSection() const;
    engine::Outcome MakeVoices(const std::string& inst, const std::string& voices, SamplesByTime samplesByTime,
                               int peakPercent) const;
    std::string SourceFolder() const;

    /// The hands take turns: the middle of the drum lies on the inner lanes, its rim on the outer ones.
    int LaneOfDrum(int hitSound);

    bool isRightHand = false; ///< struck the last drum
};

} // namespace rvx::beatmaps

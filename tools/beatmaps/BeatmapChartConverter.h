/// Converts a beatmap to a chart of the game, and its hit sounds to a track.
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

/// ConvertToChart accepts these values, but doesn't use them.
struct BeatmapConvertSettings {
    int first = 0, second = 400, third = 1;
};

class BeatmapChartConverter {
public:
    /// Throws an exception with the reason if the beatmap can't be used.
    BeatmapChartConverter(std::string sourcePath, std::string outputFolder);

    int stepsPerSection = 16;
    std::shared_ptr<ConvertedBeatMap> beatmap;
    std::string outputFolder; ///< changed to the song's own folder if the options ask for one
    std::string sourcePath;
    std::string displayName; ///< that of the last conversion

    /// Returns false if no chart could be made, and logs the reason. If only the hit sounds fail, writes a chart that
    /// needs no voices.
    bool ConvertToChart(const std::string& songName, const std::string& displayName, bool makeVoices, int peakPercent,
                        const BeatmapConvertSettings& settings, const ChartCharacterOptions& options);

    /// Makes the chart, with a section for each note. Adds the hit sounds and their times to `samplesByTime`.
    ChartJsonFileReader MakeChart(const std::string& songName, const ChartCharacterOptions& options,
                                  const BeatmapFolderScanner& scanner, SamplesByTime& samplesByTime);
    int ChooseLane(float x, float y, int hitSound);

    /// Copies or converts the beatmap's music to the file `inst`, unless it exists.
    engine::Outcome TakeMusic(const std::string& inst) const;

    static std::string CapitalizeFirst(const std::string& text); ///< throws if the text is empty
    static engine::Outcome MixHitSounds(const std::string& instPath, const SamplesByTime& samplesByTime,
                                        const std::string& voicesPath, const std::string& sourceFolder,
                                        int peakPercent);

private:
    class Samples;

    Note MakeSection() const;
    engine::Outcome MakeVoices(const std::string& inst, const std::string& voices, SamplesByTime samplesByTime,
                               int peakPercent) const;
    std::string SourceFolder() const;

    /// Left and right alternate. Hits in the middle of the drum get the inner lanes, hits on its rim the outer ones.
    int LaneOfDrum(int hitSound);

    bool isRightHand = false; ///< the last drum note was on the right
};

} // namespace rvx::beatmaps

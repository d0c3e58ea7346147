/// Mixes hit sounds to a track of their own with the program ffmpeg. Arguments are passed to it directly, without a
/// shell.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <utility>
#include <vector>

namespace rvx::beatmaps {

/// Times in milliseconds, each with the file that is heard then. They are in the order in which they were found.
using SamplesByTime = std::vector<std::pair<int, std::string>>;

struct FfmpegAudioTool {
    /// Mixes a track as long as the base audio. `peakPercent` is the volume of its loudest part. Two more files stay
    /// beside it: "..._low.ogg", the mix before its volume is adjusted, and "f.txt", the filters for ffmpeg.
    static engine::Outcome MixHitSounds(const std::string& baseAudioPath, const SamplesByTime& samplesByTime,
                                        const std::string& outputPath, const std::string& workingFolder,
                                        int peakPercent);
    static engine::Outcome NormalizeAudio(const std::string& outputPath, int peakPercent);
    /// Converts music of any format to Ogg.
    static engine::Outcome Convert(const std::string& from, const std::string& to);
};

} // namespace rvx::beatmaps

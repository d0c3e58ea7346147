/// Hit sounds made into a track of their own, by the program ffmpeg. It gets its arguments one by one, never by a
/// shell.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <utility>
#include <vector>

namespace rvx::beatmaps {

/// Milliseconds, and the file that is heard then; in the order in which they were found.
using SamplesByTime = std::vector<std::pair<int, std::string>>;

struct FfmpegAudioTool {
    /// As long as the base audio. `peakPercent` is how loud its loudest part becomes. The raw mix stays beside it as
    /// "..._low.ogg", and the plan of the mix as "f.txt".
    static engine::Outcome MixHitSounds(const std::string& baseAudioPath, const SamplesByTime& samplesByTime,
                                        const std::string& outputPath, const std::string& workingFolder,
                                        int peakPercent);
    static engine::Outcome NormalizeAudio(const std::string& outputPath, int peakPercent);
    /// Music of any kind as Ogg.
    static engine::Outcome Convert(const std::string& from, const std::string& to);
};

} // namespace rvx::beatmaps

/// The hit sounds that lie beside a beatmap: soft-hitclap2.wav is the soft set's second clap.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace rvx::beatmaps {

class BeatmapFolderScanner {
public:
    /// Throws when there is no such folder.
    static BeatmapFolderScanner ForFolder(const std::string& folderPath);

    void InitSampleSets();
    /// By the set and number of a timing point and the sound of a hit object. 0 when there is none.
    int FindSampleIndex(int sampleType, int hitSound, int sampleSet) const;
    /// The name of what FindSampleIndex has found; "" for 0.
    const std::string& FileAt(int index) const { return files[size_t(index)]; }

private:
    using Numbers = std::map<int, int>; ///< a sample's number: its place in `files`

    void Register(const std::string& file);
    const Numbers* Find(const std::string& set, const std::string& sound) const;

    std::map<std::string, std::map<std::string, Numbers>> sampleSets; ///< by set and sound
    std::vector<std::string> files{""};
};

} // namespace rvx::beatmaps

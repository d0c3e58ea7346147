/// Finds the hit sounds beside a beatmap. soft-hitclap2.wav is the clap number 2 of the soft set.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace rvx::beatmaps {

class BeatmapFolderScanner {
public:
    /// Throws if the folder doesn't exist.
    static BeatmapFolderScanner ForFolder(const std::string& folderPath);

    void InitSampleSets();
    /// Returns the index of a sample, or 0 if there is none. `sampleType` and `sampleSet` are the set and the number of
    /// a timing point, `hitSound` is the sound of a hit object.
    int FindSampleIndex(int sampleType, int hitSound, int sampleSet) const;
    /// Returns the file name for an index from FindSampleIndex, or "" for 0.
    const std::string& FileAt(int index) const { return files[size_t(index)]; }

private:
    using Numbers = std::map<int, int>; ///< from a sample's number to its index in `files`

    void Register(const std::string& file);
    const Numbers* Find(const std::string& set, const std::string& sound) const;

    std::map<std::string, std::map<std::string, Numbers>> sampleSets; ///< by set and sound
    std::vector<std::string> files{""};
};

} // namespace rvx::beatmaps

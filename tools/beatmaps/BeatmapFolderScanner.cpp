/*
 * Indexes the sound files beside a beatmap, so that a hit sound can be looked up by set, sound and
 * number. ForFolder first creates the known sets and sounds, then registers the files, and
 * Register accepts only what fits these entries. The index of a sample is its place in `files`,
 * whose first element is an empty name, so 0 can stand for "no sample".
 */
#include "tools/beatmaps/BeatmapFolderScanner.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

#include <regex>
#include <stdexcept>

namespace rvx::beatmaps {

void BeatmapFolderScanner::InitSampleSets()
{
    // Naming an entry with [] creates it empty. Find relies on these 16 entries to tell known
    // sounds from unknown ones.
    for (const char* set : {"default", "normal", "soft", "drum"})
        for (const char* sound : {"hitnormal", "hitwhistle", "hitfinish", "hitclap"})
            sampleSets[set][sound];
}

BeatmapFolderScanner BeatmapFolderScanner::ForFolder(const std::string& folderPath)
{
    if (!engine::FolderExists(folderPath))
        throw std::runtime_error("there is no folder " + folderPath);
    BeatmapFolderScanner scanner;
    scanner.InitSampleSets();
    // The order of the kinds matters, because the first file with a number keeps it: a .wav wins
    // over an .mp3 of the same name.
    for (const char* kind : {".wav", ".mp3", ".ogg"})
        for (const std::string& file : engine::ListFiles(folderPath, kind))
            scanner.Register(file);
    return scanner;
}

const BeatmapFolderScanner::Numbers* BeatmapFolderScanner::Find(const std::string& set, const std::string& sound) const
{
    const auto sounds = sampleSets.find(set);
    if (sounds == sampleSets.end())
        return nullptr;
    const auto numbers = sounds->second.find(sound);
    return numbers == sounds->second.end() ? nullptr : &numbers->second;
}

/// If several files have the same set, sound and number, the first one is used.
void BeatmapFolderScanner::Register(const std::string& file)
{
    static const std::regex Name(R"(([A-Za-z]+)-([A-Za-z]+)([0-9]*)\.[mp3|wavog])");
    std::smatch parts;
    if (!std::regex_search(file, parts, Name) || parts[2] == "sliderslide")
        return;
    if (!Find(parts[1], parts[2]))
        return engine::LogWarning("Error loading sample: {}", file); // no hit object can use it
    files.push_back(file);
    Numbers& numbers = sampleSets[parts[1]][parts[2]];
    // Taken after the file was added, so the first accepted file gets 1 and never the reserved 0.
    const int place = int(files.size()) - 1;
    if (parts[3].length() > 0) {
        numbers.emplace(engine::ParseInt(parts[3].str()).value_or(0), place);
    } else {
        numbers.emplace(1, place);
        numbers.emplace(0, place); // 0 means the sounds of the player, which we don't have
    }
}

// Type 2, sound 8 and number 2 find soft-hitclap2.wav. Types without a set of their own, such as
// 0, use "default", and sounds other than exactly 2, 4 or 8 use "hitnormal". A missing number
// isn't replaced by another one.
int BeatmapFolderScanner::FindSampleIndex(int sampleType, int hitSound, int sampleSet) const
{
    static const std::map<int, const char*> Sounds{{2, "hitwhistle"}, {4, "hitfinish"}, {8, "hitclap"}};
    static const std::map<int, const char*> Sets{{1, "normal"}, {2, "soft"}, {3, "drum"}};
    if (sampleType >= int(sampleSets.size()))
        return 0;
    const auto sound = Sounds.find(hitSound);
    const auto set = Sets.find(sampleType);
    const Numbers* numbers =
        Find(set == Sets.end() ? "default" : set->second, sound == Sounds.end() ? "hitnormal" : sound->second);
    const auto found = numbers ? numbers->find(sampleSet) : Numbers::const_iterator();
    return numbers && found != numbers->end() ? found->second : 0;
}

} // namespace rvx::beatmaps

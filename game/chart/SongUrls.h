/// The addresses from which the stage of a song is downloaded for each difficulty, and the paths of the downloaded
/// files.
#pragma once

#include "game/chart/SongRecords.h"
#include "game/data/GameMode.h"

#include <string>
#include <vector>

namespace rvx {

struct SongUrl {
    void Describe(engine::Describer&);

    Difficulty difficultMode = Difficulty::easy;
    std::string assetUrl;
    std::string backupAssetUrl;

    bool IsValid() const { return !assetUrl.empty() || HasBackupUrl(); }
    bool HasBackupUrl() const { return !backupAssetUrl.empty(); }
    /// Returns "" if the id isn't a plain file name. Ids come from downloaded lists, so they could lead to other
    /// folders.
    static std::string GetLocalPath(const std::string& songId, Difficulty difficulty);
    static std::string GetFileName(const std::string& songId, Difficulty difficulty);
    void DeleteLocalFile(const std::string& songId) const;
};

/// The addresses for all difficulties of a song. A difficulty without addresses uses the addresses and the file of the
/// normal one.
class SongUrlCollection {
public:
    void Describe(engine::Describer&);

    std::vector<SongUrl> songUrls{{Difficulty::easy, "", ""},
                                  {Difficulty::normal, "", ""},
                                  {Difficulty::hard, "", ""},
                                  {Difficulty::hell, "", ""}};

    std::vector<SongUrl>& SongUrls() { return songUrls; }
    std::vector<std::string> AssetUrls() const;
    std::vector<std::string> BackupAssetUrls() const;
    std::vector<std::string> AllUrls() const; ///< without duplicates

    /// Returns "" if there is no address.
    std::string GetAssetUrl(Difficulty difficulty) const;
    std::string GetBackupAssetUrl(Difficulty difficulty) const;
    std::string GetLocalPath(const std::string& songId, Difficulty difficulty) const;
    std::string GetFileName(const std::string& songId, Difficulty difficulty) const;

    /// Does nothing if the list doesn't contain the difficulty.
    void SetAssetUrl(const std::string& address, Difficulty difficulty);
    void SetBackupAssetUrl(const std::string& address, Difficulty difficulty);
    void DeleteLocalFiles(const std::string& songId) const;

private:
    const SongUrl* First(Difficulty difficulty) const;
    const SongUrl* Choose(Difficulty difficulty) const;
};

/// The music files of a song.
class SongMusicPathCollection {
public:
    SongMusicPathCollection() = default;
    explicit SongMusicPathCollection(std::vector<SongMusicPath> paths) : songMusicPaths(std::move(paths)) {}
    void Describe(engine::Describer&);

    std::vector<SongMusicPath> songMusicPaths;

    std::vector<SongMusicPath>& SongMusicPaths() { return songMusicPaths; }
    void Add(SongMusicPath path) { songMusicPaths.push_back(std::move(path)); }
};

} // namespace rvx

/// Where the stage of a song is downloaded from, for each difficulty, and where the files lie afterwards.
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
    /// "" when the id is no plain name: ids come with downloaded lists, and must not lead out of the folder.
    static std::string GetLocalPath(const std::string& songId, Difficulty difficulty);
    static std::string GetFileName(const std::string& songId, Difficulty difficulty);
    void DeleteLocalFile(const std::string& songId) const;
};

/// A difficulty without addresses uses those of the normal one, and its file.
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
    std::vector<std::string> AllUrls() const; ///< each once

    /// "" when there is none.
    std::string GetAssetUrl(Difficulty difficulty) const;
    std::string GetBackupAssetUrl(Difficulty difficulty) const;
    std::string GetLocalPath(const std::string& songId, Difficulty difficulty) const;
    std::string GetFileName(const std::string& songId, Difficulty difficulty) const;

    /// Nothing happens when the list has no such difficulty.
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

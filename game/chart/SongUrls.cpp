/*
 * Finds the addresses and the local file of a song's stage for a difficulty. The collection's
 * getters that take a difficulty go through Choose, so address, file name and path come from the
 * same entry. The setters and the deletion work on the entries themselves, without falling back to
 * normal.
 */
#include "game/chart/SongUrls.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"

#include <algorithm>

namespace rvx {

DESCRIBE(SongUrl) { FIELDS(difficultMode, assetUrl, backupAssetUrl) }

DESCRIBE(SongUrlCollection)
{
    FIELDS(songUrls)
    OPEN_CLASS()
}

DESCRIBE(SongMusicPathCollection) { FIELDS(songMusicPaths) }

std::string SongUrl::GetLocalPath(const std::string& songId, Difficulty difficulty)
{
    if (!engine::IsPlainName(songId))
        return "";
    return engine::GetFolders().persistent + "/bundles/" + GetFileName(songId, difficulty);
}

std::string SongUrl::GetFileName(const std::string& songId, Difficulty difficulty)
{
    // The id isn't checked here, only in GetLocalPath, so paths should be built there.
    return songId + std::string(CommonUtils::DifficultyText(difficulty));
}

void SongUrl::DeleteLocalFile(const std::string& songId) const
{
    std::string path = GetLocalPath(songId, difficultMode);
    // An id that isn't a plain name gives an empty path, and then nothing is deleted.
    if (path.empty())
        return;
    if (engine::Outcome deleted = engine::DeleteFile(path); !deleted)
        engine::LogWarning("{}", deleted.Message());
}

/// Returns the values of one field, without empty ones.
static std::vector<std::string> Collect(const std::vector<SongUrl>& entries, std::string SongUrl::* field)
{
    std::vector<std::string> found;
    for (const SongUrl& entry : entries)
        if (!(entry.*field).empty())
            found.push_back(entry.*field);
    return found;
}

std::vector<std::string> SongUrlCollection::AssetUrls() const { return Collect(songUrls, &SongUrl::assetUrl); }

std::vector<std::string> SongUrlCollection::BackupAssetUrls() const
{
    return Collect(songUrls, &SongUrl::backupAssetUrl);
}

std::vector<std::string> SongUrlCollection::AllUrls() const
{
    std::vector<std::string> all;
    // Main addresses come before backups. The braced list lives until the outer loop ends, which
    // keeps both temporary vectors valid. With main address A for easy and normal and backup B for
    // both, the result is A, B.
    for (const auto& urls : {AssetUrls(), BackupAssetUrls()})
        for (const std::string& url : urls)
            if (std::ranges::find(all, url) == all.end())
                all.push_back(url);
    return all;
}

const SongUrl* SongUrlCollection::First(Difficulty difficulty) const
{
    // If a difficulty is listed twice, the first entry wins. The pointer leads into songUrls, so
    // it is valid only until that list changes.
    auto found = std::ranges::find(songUrls, difficulty, &SongUrl::difficultMode);
    return found == songUrls.end() ? nullptr : &*found;
}

const SongUrl* SongUrlCollection::Choose(Difficulty difficulty) const
{
    // One address of either sort makes the own entry count. If hell has only a backup, GetAssetUrl
    // returns "" for it and not normal's main address. The normal entry is returned even if it has
    // no address; null means that the list has no normal entry to fall back on.
    const SongUrl* own = First(difficulty);
    return own && own->IsValid() ? own : First(Difficulty::normal);
}

std::string SongUrlCollection::GetAssetUrl(Difficulty difficulty) const
{
    const SongUrl* entry = Choose(difficulty);
    return entry ? entry->assetUrl : "";
}

std::string SongUrlCollection::GetBackupAssetUrl(Difficulty difficulty) const
{
    const SongUrl* entry = Choose(difficulty);
    return entry ? entry->backupAssetUrl : "";
}

std::string SongUrlCollection::GetLocalPath(const std::string& songId, Difficulty difficulty) const
{
    const SongUrl* entry = Choose(difficulty);
    // The path takes the difficulty of the chosen entry, not the requested one: hard without
    // addresses shares the file of normal.
    return SongUrl::GetLocalPath(songId, entry ? entry->difficultMode : Difficulty::normal);
}

std::string SongUrlCollection::GetFileName(const std::string& songId, Difficulty difficulty) const
{
    const SongUrl* entry = Choose(difficulty);
    return SongUrl::GetFileName(songId, entry ? entry->difficultMode : Difficulty::normal);
}

static void SetFirst(std::vector<SongUrl>& entries, Difficulty difficulty, std::string SongUrl::* field,
                     const std::string& address)
{
    auto found = std::ranges::find(entries, difficulty, &SongUrl::difficultMode);
    // Giving a first address to an entry also changes which file its difficulty uses, because
    // Choose then stops falling back to normal.
    if (found != entries.end())
        (*found).*field = address;
}

void SongUrlCollection::SetAssetUrl(const std::string& address, Difficulty difficulty)
{
    SetFirst(songUrls, difficulty, &SongUrl::assetUrl, address);
}

void SongUrlCollection::SetBackupAssetUrl(const std::string& address, Difficulty difficulty)
{
    SetFirst(songUrls, difficulty, &SongUrl::backupAssetUrl, address);
}

void SongUrlCollection::DeleteLocalFiles(const std::string& songId) const
{
    // Entries without addresses have no file of their own to delete. The addresses must therefore
    // still be set when this is called.
    for (const SongUrl& entry : songUrls)
        if (entry.IsValid())
            entry.DeleteLocalFile(songId);
}

} // namespace rvx

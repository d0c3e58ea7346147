/*
 * Answers questions about the song list: which address a newer catalogue comes from, which songs
 * match a condition, and which character icons occur. Addresses from GameConfig go before those
 * stored in the catalogue. The icons are built in two steps, both kept after the first use:
 * CharacterIconDatas scans the songs and drops repeated names, then CharacterIcons copies the
 * pictures from that result. GetCharacterIcon searches the second list.
 */
#include "game/content/songs/SongData.h"

#include "engine/base/Files.h"
#include "engine/object/Describe.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/content/songs/SongSelection.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"

#include <algorithm>

namespace rvx {

DESCRIBE(SongData)
{
    FIELDS(listSong, tempSong, eventData, listNewSongsID, listHotSongsID, weeksRelationships, modInfos)
    FIELDS(cloudSongDataUrl, cloudSongDataBackupUrl, cloudSongDataGamePackageId, cloudSongDataGameVersion)
    FIELDS(bundleFileSize, buildVersion, numSongBuild, localAdsBanners, eventDataMasters)
    OPEN_CLASS()
}

static std::string Absolute(std::string_view path) { return engine::GetFolders().persistent + "/" + std::string(path); }

std::string SongData::AbsoluteCachedSongDataAssetPath() { return Absolute(ResourceCachedSongDataAssetPath); }

std::string SongData::AbsoluteCachedSongDataAdsAssetPath() { return Absolute(ResourceCachedSongDataAdsAssetPath); }

// Returns a reference to one of its arguments, so both must outlive the result. Don't pass
// temporaries.
static const std::string& FirstSet(const std::string& configured, const std::string& own)
{
    return configured.empty() ? own : configured;
}

const std::string& SongData::CloudSongDataUrl() const { return FirstSet(GameConfig::SONG_DATA_URL, cloudSongDataUrl); }

const std::string& SongData::CloudSongDataBackupUrl() const
{
    return FirstSet(GameConfig::SONG_DATA_BACKUP_URL, cloudSongDataBackupUrl);
}

const std::string& SongData::CloudSongDataAdsUrl() const
{
    // Falls back to the same field as CloudSongDataUrl, because the promoted songs are in a
    // SongData object of their own, with its own address.
    return FirstSet(GameConfig::SONG_DATA_ADS_URL, cloudSongDataUrl);
}

void SongData::SetCloudSongDataUrls(const std::string& url, const std::string& backupUrl)
{
    cloudSongDataUrl = url;
    cloudSongDataBackupUrl = backupUrl;
}

bool SongData::IsExpired()
{
    return ApplicationStorageFactory::Instance().PlayerSettingStorage.IsSongDataCacheExpired();
}

bool SongData::IsSongDataAdsExpired()
{
    return ApplicationStorageFactory::Instance().PlayerSettingStorage.IsSongDataAdsCacheExpired();
}

std::vector<SongRef> SongData::ListSongOffline() const
{
    // The songs are dereferenced without a check, here and in the methods below, so listSong must
    // not contain null. TakeSongData rejects downloaded lists with an empty entry.
    return Select(listSong, [](const SongRef& song) { return AssetDeliveryDownload::Instance().IsLoaded(*song); });
}

std::vector<SongRef> SongData::GetFavoriteSongs() const
{
    return Select(listSong, [](const SongRef& song) { return PlayerDataPrefs::IsFavoriteSong(song->id); });
}

std::vector<SongRef> SongData::GetSongsNeedingDownloadLink() const
{
    return Select(listSong, [](const SongRef& song) { return song->NeedToAddDownloadLink(); });
}

void SongData::AddSong(const std::string& songName, const std::string& fileId, const std::string& singer,
                       const std::string& id)
{
    listSong.push_back(std::make_shared<Song>(id, fileId, songName, singer, false, false, false, true));
}

void SongData::ClearExpiredSongAssets()
{
    for (const SongRef& song : listSong) {
        if (!song->IsAssetExpired())
            continue;
        song->ClearCachedAsset();
        DebugLog::Log("ClearExpiredSongAssets: {}", song->songName);
    }
}

void SongData::ClearAllSongAssets()
{
    for (const SongRef& song : listSong)
        song->ClearCachedAsset();
}

// Icons

const std::vector<CharacterAvatarData>& SongData::CharacterIconDatas()
{
    // Once there is an entry, the songs are not scanned again, so songs added later don't
    // contribute icons. An entry that AddCharacterIconData adds before the first call also
    // prevents the scan.
    if (!characterIconDatas.empty())
        return characterIconDatas;
    // The order of the songs matters: if songs 1 and 4 both have an icon with the same name, the
    // entry keeps the title, singer and ids of song 1.
    for (const SongRef& song : listSong)
        for (const engine::SpriteRef& icon : {song->myCharacterIcon, song->opCharacterIcon})
            if (icon)
                AddCharacterIconData(icon, icon->name, song->id, song->songName, song->singer, song->weekId,
                                     song->modId);
    return characterIconDatas;
}

const std::vector<engine::SpriteRef>& SongData::CharacterIcons()
{
    // This is a copy made once. Icons that are added to characterIconDatas afterwards don't appear
    // in it.
    if (characterIcons.empty())
        for (const CharacterAvatarData& icon : CharacterIconDatas())
            characterIcons.push_back(icon.sprite);
    return characterIcons;
}

void SongData::AddCharacterIconData(engine::SpriteRef sprite, const std::string& iconId, const std::string& songId,
                                    const std::string& songName, const std::string& singer, const std::string& weekId,
                                    const std::string& modId)
{
    // The insertion succeeds only for a new id, so the set and the list grow together and a
    // repeated id is ignored.
    if (characterIconsHash.insert(iconId).second)
        characterIconDatas.push_back({std::move(sprite), iconId, songName, singer, songId, weekId, modId});
}

engine::SpriteRef SongData::GetCharacterIcon(std::string_view iconId)
{
    const std::vector<engine::SpriteRef>& icons = CharacterIcons();
    for (const engine::SpriteRef& icon : icons)
        if (icon && icon->name == iconId)
            return icon;
    // The result is null only if no song has an icon.
    return icons.empty() ? nullptr : icons.front();
}

} // namespace rvx

/// The song catalogue: all songs in their order, and the data that belongs to them. The game contains several
/// catalogues, and can download newer versions.
#pragma once

#include "engine/object/Asset.h"
#include "game/chart/Song.h"
#include "game/chart/WeekRelationship.h"
#include "game/content/CharacterAvatarData.h"
#include "game/content/ModInfo.h"
#include "game/content/songs/EventData.h"
#include "game/content/songs/RawCloudAdsBanner.h"

#include <unordered_set>

namespace rvx {

class SongData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<SongRef> listSong;
    Song tempSong;
    EventData eventData;
    std::vector<std::string> listNewSongsID;
    std::vector<std::string> listHotSongsID;
    std::vector<WeekRelationship> weeksRelationships;
    std::vector<ModInfo> modInfos;
    std::string cloudSongDataUrl; ///< address of a newer version; empty: none is downloaded
    std::string cloudSongDataBackupUrl;
    std::string cloudSongDataGamePackageId;
    std::string cloudSongDataGameVersion;
    float bundleFileSize = 0;
    int buildVersion = 0;
    int numSongBuild = 0;
    std::vector<RawCloudAdsBanner> localAdsBanners;
    std::vector<std::shared_ptr<EventDataMaster>> eventDataMasters;

    // Paths of downloaded versions
    static std::string AbsoluteCachedSongDataAssetPath();
    static std::string AbsoluteCachedSongDataAdsAssetPath();
    static constexpr std::string_view ResourceCachedSongDataAssetPath = "Cached/SongData/cachedSongData";
    static constexpr std::string_view ResourceCachedSongDataAdsAssetPath = "Cached/SongDataAds/cachedSongDataAds";

    // Configured addresses override those of the catalogue
    const std::string& CloudSongDataUrl() const;
    const std::string& CloudSongDataBackupUrl() const;
    const std::string& CloudSongDataAdsUrl() const; ///< used for the catalogue of promoted songs
    void SetCloudSongDataUrls(const std::string& url, const std::string& backupUrl);
    static bool IsExpired();
    static bool IsSongDataAdsExpired();

    std::vector<SongRef> ListSongOffline() const; ///< songs that can be played without a network
    std::vector<SongRef> GetFavoriteSongs() const;
    std::vector<SongRef> GetSongsNeedingDownloadLink() const;
    void AddSong(const std::string& songName, const std::string& fileId, const std::string& singer,
                 const std::string& id);
    void ClearExpiredSongAssets();
    void ClearAllSongAssets();

    /// Returns the icons of all singers, without duplicates. They are collected at the first call.
    const std::vector<CharacterAvatarData>& CharacterIconDatas();
    const std::vector<engine::SpriteRef>& CharacterIcons();
    void AddCharacterIconData(engine::SpriteRef sprite, const std::string& iconId, const std::string& songId,
                              const std::string& songName, const std::string& singer, const std::string& weekId,
                              const std::string& modId);
    /// Returns the first icon if none has this id.
    engine::SpriteRef GetCharacterIcon(std::string_view iconId);

private:
    std::vector<engine::SpriteRef> characterIcons;
    std::vector<CharacterAvatarData> characterIconDatas;
    std::unordered_set<std::string> characterIconsHash;
};

} // namespace rvx

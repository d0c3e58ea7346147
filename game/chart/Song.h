/// An entry of the song catalogue: names, speeds, prices, and the addresses of its files.
#pragma once

#include "engine/base/Dates.h"
#include "engine/graphics/Sprite.h"
#include "game/chart/SongUrls.h"
#include "game/data/GameMode.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

/// How players unlock the song.
enum class SongUnlockType { ALL, BY_ADS, BY_COIN, BY_EVENT };
/// ADS: an entry that only opens the link songAdsUrl.
enum class SongType { NORMAL, ADS };
/// Selects the scene in which the song is played. TUVO_HTML is a web game.
enum class SongGameType { RVX, TUVO, TUVO_HTML, TUVO_BATTLE };

class Song {
public:
    Song() = default;
    Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool isOnline,
         bool hasSongData, bool hasVocal);
    void Describe(engine::Describer&);

    static constexpr std::string_view TutorialId = "tutorial";
    /// In this song and in the tutorial, players can swap the two sides without unlocking that first.
    static constexpr std::string_view DefaultId = "lamplight-strut";

    // Names and ids
    std::string name; ///< a label for developers
    std::string modId;
    std::string modName;
    std::string songName;
    std::string singer;
    std::string id;     ///< key of its stored values; may begin with the id of its week or mod and a "_"
    std::string fileId; ///< name of its music and chart files; empty if it is the same as `id`

    // Play
    float speedMultipleEasy = 1;
    float speedMultiple = 1; ///< for the normal difficulty
    float speedMultipleHard = 1;
    float speedMultipleHell = 1;
    bool hasVocal = true; ///< the singing is in a file of its own
    int week = 1;         ///< number of its week, set when the song list is prepared
    std::string weekId;
    engine::SpriteRef myCharacterIcon; ///< opCharacterIcon and this one can also be chosen as avatars
    engine::SpriteRef opCharacterIcon;
    engine::SpriteRef modIcon;      ///< the cover
    bool isDataSwap = false;        ///< the notes of the two sides are exchanged in the chart
    bool isOneSided = false;        ///< the opponent has no notes, so players can't choose that side
    bool isSelectBackground = true; ///< players can choose its stage for other songs
    bool isIncludeInBuild = true;   ///< delivered with the program, so never downloaded
    bool isFastFollow = false;
    bool isInstallTime = false;
    bool isMappingNote = false;
    bool hasNoteUpMode = true;
    bool isFreePlayOnly = false;
    float startTime = 0; ///< position in the music where the play starts, in seconds
    float endTime = 0;   ///< position where the play ends; 0 is the end of the music
    bool isConvertData = false;

    // Rewards and prices. -1 means the configured value
    int numCoinBonusEasy = -1;
    int numCoinBonusNormal = -1;
    int numCoinBonusHard = -1;
    int numCoinBonusHell = -1;
    SongUnlockType unlockType = SongUnlockType::BY_ADS;
    int numCoinUnlock = -1;
    int NumCoinUnlockRuntime = 0; ///< the current price in coins, set by SetPrices; -1 is the configured price
    SongType songType = SongType::NORMAL;
    std::string songAdsUrl; ///< the link of an ADS entry

    // Not stored
    bool unlock = false;
    bool IsOnline = false;
    bool hasSongData = true;
    int costAds = 0; ///< number of advertisements that unlock an online song
    std::string songNameUnicode;
    std::string singerUnicode;

    // Addresses
    std::string bfIconAssetUrl;
    std::string opIconAssetUrl;
    std::string musicPreviewAssetUrl;
    std::string musicPreviewAssetBackupUrl;
    std::string backgroundAssetUrl; ///< the picture behind its row in song lists
    std::shared_ptr<SongUrlCollection> songUrlCollection = std::make_shared<SongUrlCollection>();
    std::string StartAnimationTemplateId; ///< a template in the downloaded bundle, shown before the song
    float bundleFileSize = 0;             ///< megabytes

    // Values that song lists show or filter by
    std::string createdDate;
    int specialMaxPPBonus = 0;
    int maxPP = 0;
    int bpm = 0;
    std::vector<GameMode> gameModesAvailable; ///< empty: all modes
    SongGameType gameType = SongGameType::TUVO;
    int minEngineVersion = 0;
    int maxEngineVersion = 99999;
    bool isShow = true;

    /// Returns a copy for a play: with names, ids and most settings of the play, but without prices and dates. The copy
    /// shares songUrlCollection with this song.
    std::shared_ptr<Song> PlayCopy() const;

    // Files. Functions without a difficulty as parameter use the chosen one
    static Difficulty GameDifficultMode();
    std::string AssetUrl() const;
    std::string BackupAssetUrl() const;
    bool NeedToDownloadAsset() const;
    bool NeedToAddDownloadLink() const; ///< a mistake in the catalogue: the song isn't built in and has no main address
    bool HasCachedAsset() const;
    bool IsAssetExpired() const;
    void ClearCachedAsset();
    std::string GetCachedAssetPath(Difficulty difficulty) const;
    std::string GetStreamingMapPath(Difficulty difficulty) const;
    std::string GetMapKey() const; ///< name of its stage; hell uses the stage of hard
    void SetAssetUrls(const std::string& assetUrl, const std::string& backupUrl, Difficulty difficulty);
    std::string MusicPreviewAssetUrl() const;
    static bool IsAudioUrl(std::string_view text);
    const std::string& GetAudioFileId() const { return fileId.empty() ? id : fileId; }
    std::string GetInstrumentalFileName() const { return GetAudioFileId() + (hasVocal ? "_Inst" : ""); }
    std::string GetVoicesFileName() const { return GetAudioFileId() + (hasVocal ? "_Voices" : ""); }

    float GetSpeedMultiple(Difficulty difficulty) const;
    int GetCoinBonus(Difficulty difficulty) const;
    int GetCoinUnlockPrice() const;
    engine::DateTime CreatedDate() const; ///< the earliest possible date if the song has none
    bool IsNew() const;
    std::string ModOrWeekId() const; ///< id by which song lists are grouped
    bool IsGameModeAvailable(GameMode mode) const;
    void SetSongNameUnicode(std::string text) { songNameUnicode = std::move(text); }

    bool IsSwapCharacterUnlocked() const; ///< true if the player may sing the opponent's part
    void UnlockSwapCharacter() const;
    bool IsNoteUpUnlocked(GameMode mode) const;
    void UnlockNoteUp(GameMode mode) const;

    void LogInfo() const;
    std::string BuildDisplayLabel() const;
};

/// The catalogue and the lists that are made from it share the same Song objects.
using SongRef = std::shared_ptr<Song>;

/// Returns the end of chart and stage names: "-easy", "" for normal, "-hard" for hard and hell.
std::string_view ChartSuffix(Difficulty difficulty);

} // namespace rvx

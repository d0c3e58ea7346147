/// One entry of the song catalogue: names, speeds, prices, and where its files come from.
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

/// How a locked song is opened.
enum class SongUnlockType { ALL, BY_ADS, BY_COIN, BY_EVENT };
/// ADS: choosing it opens its link.
enum class SongType { NORMAL, ADS };
/// Which play scenes it belongs to; TUVO_HTML is a hosted web game.
enum class SongGameType { RVX, TUVO, TUVO_HTML, TUVO_BATTLE };

class Song {
public:
    Song() = default;
    Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool isOnline,
         bool hasSongData, bool hasVocal);
    void Describe(engine::Describer&);

    static constexpr std::string_view TutorialId = "tutorial";
    /// Here, as in the tutorial, the two sides can be swapped from the start.
    static constexpr std::string_view DefaultId = "lamplight-strut";

    // Who it is
    std::string name; ///< a label for lists of developers
    std::string modId;
    std::string modName;
    std::string songName;
    std::string singer;
    std::string id;     ///< key of all that is stored about it; before its first "_" may stand its week or mod
    std::string fileId; ///< of its music and charts, when they are not named like the id

    // How it plays
    float speedMultipleEasy = 1;
    float speedMultiple = 1; ///< normal
    float speedMultipleHard = 1;
    float speedMultipleHell = 1;
    bool hasVocal = true; ///< the voices are a file of their own
    int week = 1;         ///< counted when the list of songs is prepared
    std::string weekId;
    engine::SpriteRef myCharacterIcon; ///< also the player's choice of avatars, by the sprite's name
    engine::SpriteRef opCharacterIcon;
    engine::SpriteRef modIcon;      ///< its cover
    bool isDataSwap = false;        ///< the chart has the two sides exchanged
    bool isOneSided = false;        ///< the opponent has no notes: nobody can sing them
    bool isSelectBackground = true; ///< its stage can be chosen for other songs
    bool isIncludeInBuild = true;   ///< never downloaded
    bool isFastFollow = false;
    bool isInstallTime = false;
    bool isMappingNote = false;
    bool hasNoteUpMode = true;
    bool isFreePlayOnly = false;
    float startTime = 0; ///< seconds of the music at which the play starts
    float endTime = 0;   ///< and ends; 0 is the end of the music
    bool isConvertData = false;

    // What it earns and costs; -1 is the configured amount
    int numCoinBonusEasy = -1;
    int numCoinBonusNormal = -1;
    int numCoinBonusHard = -1;
    int numCoinBonusHell = -1;
    SongUnlockType unlockType = SongUnlockType::BY_ADS;
    int numCoinUnlock = -1;
    int NumCoinUnlockRuntime = 0; ///< the price that counts, set when the list of songs is prepared
    SongType songType = SongType::NORMAL;
    std::string songAdsUrl; ///< what a promoted song opens

    // This run only
    bool unlock = false;
    bool IsOnline = false;
    bool hasSongData = true;
    int costAds = 0; ///< advertisements that an online song costs
    std::string songNameUnicode;
    std::string singerUnicode;

    // Addresses
    std::string bfIconAssetUrl;
    std::string opIconAssetUrl;
    std::string musicPreviewAssetUrl;
    std::string musicPreviewAssetBackupUrl;
    std::string backgroundAssetUrl; ///< a picture for its row
    std::shared_ptr<SongUrlCollection> songUrlCollection = std::make_shared<SongUrlCollection>();
    std::string StartAnimationTemplateId; ///< a template in the downloaded bundle, shown before the song
    float bundleFileSize = 0;             ///< megabytes

    // What lists show and ask
    std::string createdDate;
    int specialMaxPPBonus = 0;
    int maxPP = 0;
    int bpm = 0;
    std::vector<GameMode> gameModesAvailable; ///< empty: all
    SongGameType gameType = SongGameType::TUVO;
    int minEngineVersion = 0;
    int maxEngineVersion = 99999;
    bool isShow = true;

    /// For a play of its own: what it is and how it plays, without prices and dates. Shares the addresses.
    std::shared_ptr<Song> PlayCopy() const;

    // Files, for the difficulty that is chosen at present
    static Difficulty GameDifficultMode();
    std::string AssetUrl() const;
    std::string BackupAssetUrl() const;
    bool NeedToDownloadAsset() const;
    bool NeedToAddDownloadLink() const; ///< a mistake of the catalogue: neither delivered nor with an address
    bool HasCachedAsset() const;
    bool IsAssetExpired() const;
    void ClearCachedAsset();
    std::string GetCachedAssetPath(Difficulty difficulty) const;
    std::string GetStreamingMapPath(Difficulty difficulty) const;
    std::string GetMapKey() const; ///< the name of its stage: hell shares the hard one
    void SetAssetUrls(const std::string& assetUrl, const std::string& backupUrl, Difficulty difficulty);
    std::string MusicPreviewAssetUrl() const;
    static bool IsAudioUrl(std::string_view text);
    const std::string& GetAudioFileId() const { return fileId.empty() ? id : fileId; }
    std::string GetInstrumentalFileName() const { return GetAudioFileId() + (hasVocal ? "_Inst" : ""); }
    std::string GetVoicesFileName() const { return GetAudioFileId() + (hasVocal ? "_Voices" : ""); }

    float GetSpeedMultiple(Difficulty difficulty) const;
    int GetCoinBonus(Difficulty difficulty) const;
    int GetCoinUnlockPrice() const;
    engine::DateTime CreatedDate() const; ///< the earliest date when there is none
    bool IsNew() const;
    std::string ModOrWeekId() const; ///< what lists group it by
    bool IsGameModeAvailable(GameMode mode) const;
    void SetSongNameUnicode(std::string text) { songNameUnicode = std::move(text); }

    bool IsSwapCharacterUnlocked() const; ///< the player may sing the opponent's part
    void UnlockSwapCharacter() const;
    bool IsNoteUpUnlocked(GameMode mode) const;
    void UnlockNoteUp(GameMode mode) const;

    void LogInfo() const;
    std::string BuildDisplayLabel() const;
};

/// The catalogue and all lists made of it hold the same songs.
using SongRef = std::shared_ptr<Song>;

/// What the names of charts and stages end with: "-easy", "", "-hard", and "-hard" again for hell.
std::string_view ChartSuffix(Difficulty difficulty);

} // namespace rvx

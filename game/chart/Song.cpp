/*
 * Holds the data of one song and answers questions about it: where its chart file is, what it
 * costs, how fast its notes move and which features are unlocked. Files and map keys depend on the
 * difficulty of ILevelState::current, so the same song gives other answers in another level, and
 * outside a level it acts as at normal difficulty. Unlocked features are kept in the stored
 * settings under keys made from the song's id. The methods for downloads and local files need
 * songUrlCollection to be set.
 */
#include "game/chart/Song.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/ByDifficulty.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/SettingController.h"
#include "game/data/files/FilePathUtil.h"

#include <algorithm>
#include <array>

namespace rvx {

DESCRIBE_ENUM(SongUnlockType, ALL, BY_ADS, BY_COIN, BY_EVENT)
DESCRIBE_ENUM(SongType, NORMAL, ADS)
DESCRIBE_ENUM(SongGameType, RVX, TUVO, TUVO_HTML, TUVO_BATTLE)

DESCRIBE(Song)
{
    FIELDS(name, modId, modName, songName, singer, id, fileId)
    FIELDS(speedMultipleEasy, speedMultiple, speedMultipleHard, speedMultipleHell, hasVocal, week, weekId)
    FIELDS(myCharacterIcon, opCharacterIcon, modIcon, isDataSwap, isOneSided, isSelectBackground)
    FIELDS(isIncludeInBuild, isFastFollow, isInstallTime, isMappingNote, hasNoteUpMode, isFreePlayOnly)
    FIELDS(startTime, endTime, isConvertData)
    FIELDS(numCoinBonusEasy, numCoinBonusNormal, numCoinBonusHard, numCoinBonusHell, unlockType, numCoinUnlock)
    FIELDS(songType, songAdsUrl, bfIconAssetUrl, opIconAssetUrl, musicPreviewAssetUrl, musicPreviewAssetBackupUrl)
    FIELDS(backgroundAssetUrl, songUrlCollection, StartAnimationTemplateId, bundleFileSize, createdDate)
    FIELDS(specialMaxPPBonus, maxPP, bpm, gameModesAvailable, gameType, minEngineVersion, maxEngineVersion, isShow)
    RUNTIME(NumCoinUnlockRuntime, unlock, IsOnline, hasSongData, costAds, songNameUnicode, singerUnicode)
    OPEN_CLASS()
}

// Normal has no suffix, and hell shares that of hard.
std::string_view ChartSuffix(Difficulty difficulty) { return ByDifficulty(difficulty, "-easy", "", "-hard", "-hard"); }

Song::Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool isOnline,
           bool hasSongData, bool hasVocal)
    : songName(std::move(songName)), singer(std::move(singer)), id(std::move(id)), fileId(std::move(fileId)),
      hasVocal(hasVocal), unlock(unlock), IsOnline(isOnline), hasSongData(hasSongData)
{
    name = BuildDisplayLabel();
}

std::shared_ptr<Song> Song::PlayCopy() const
{
    // Starts from a default Song, so a field that isn't listed here has its default value in the
    // copy. A new field that is needed during play must be added to the list.
    auto copy = std::make_shared<Song>();
    copy->songName = songName;
    copy->singer = singer;
    copy->id = id;
    copy->fileId = fileId;
    copy->hasVocal = hasVocal;
    copy->week = week;
    copy->weekId = weekId;
    copy->speedMultipleEasy = speedMultipleEasy;
    copy->speedMultiple = speedMultiple;
    copy->speedMultipleHard = speedMultipleHard;
    copy->myCharacterIcon = myCharacterIcon;
    copy->opCharacterIcon = opCharacterIcon;
    copy->isDataSwap = isDataSwap;
    copy->isOneSided = isOneSided;
    copy->isSelectBackground = isSelectBackground;
    copy->isIncludeInBuild = isIncludeInBuild;
    copy->isFastFollow = isFastFollow;
    copy->isInstallTime = isInstallTime;
    copy->isMappingNote = isMappingNote;
    copy->hasNoteUpMode = hasNoteUpMode;
    copy->isFreePlayOnly = isFreePlayOnly;
    copy->startTime = startTime;
    copy->endTime = endTime;
    copy->songType = songType;
    copy->songUrlCollection = songUrlCollection;
    copy->gameType = gameType;
    // Built last, because it uses the fields set above. modName and modId aren't copied, so the
    // label can differ from that of this song.
    copy->name = copy->BuildDisplayLabel();
    return copy;
}

// Files

Difficulty Song::GameDifficultMode()
{
    return ILevelState::current ? ILevelState::current->GetDifficulty() : Difficulty::normal;
}

std::string Song::AssetUrl() const { return songUrlCollection->GetAssetUrl(GameDifficultMode()); }

std::string Song::BackupAssetUrl() const { return songUrlCollection->GetBackupAssetUrl(GameDifficultMode()); }

bool Song::NeedToDownloadAsset() const
{
    // Looks at the current difficulty only. Either address is enough, so with just a backup
    // address both this and NeedToAddDownloadLink return true.
    return !isIncludeInBuild && (!AssetUrl().empty() || !BackupAssetUrl().empty());
}

bool Song::NeedToAddDownloadLink() const { return !isIncludeInBuild && AssetUrl().empty(); }

bool Song::HasCachedAsset() const
{
    // A song in the build gives false here even if a file exists, because NeedToDownloadAsset() is
    // tested first.
    return NeedToDownloadAsset() && engine::FileExists(GetCachedAssetPath(GameDifficultMode()));
}

bool Song::IsAssetExpired() const
{
    return ApplicationStorageFactory::Instance().PlayerSettingStorage.IsSongAssetExpired(id);
}

void Song::ClearCachedAsset()
{
    songUrlCollection->DeleteLocalFiles(id);
    ApplicationStorageFactory::Instance().PlayerSettingStorage.ClearSongAssetTime(id);
}

std::string Song::GetCachedAssetPath(Difficulty difficulty) const
{
    return songUrlCollection->GetLocalPath(id, difficulty);
}

std::string Song::GetStreamingMapPath(Difficulty difficulty) const
{
    return FilePathUtil::GetStreamingAssetsUrl("maps/" + songUrlCollection->GetFileName(id, difficulty));
}

std::string Song::GetMapKey() const
{
    // Song "abc" at hard gives "abc-hard". Without a level the result is "abc", the same as at
    // normal difficulty.
    return ILevelState::current ? id + std::string(ChartSuffix(ILevelState::current->GetDifficulty())) : id;
}

void Song::SetAssetUrls(const std::string& assetUrl, const std::string& backupUrl, Difficulty difficulty)
{
    songUrlCollection->SetBackupAssetUrl(backupUrl, difficulty);
    songUrlCollection->SetAssetUrl(assetUrl, difficulty);
}

std::string Song::MusicPreviewAssetUrl() const
{
    // The setting only chooses which address is tried first. The other one is used if the first
    // has no audio extension, and the result is empty if neither has one.
    bool isMainFirst = SettingController::IsUseMainServer;
    const std::string& first = isMainFirst ? musicPreviewAssetUrl : musicPreviewAssetBackupUrl;
    const std::string& second = isMainFirst ? musicPreviewAssetBackupUrl : musicPreviewAssetUrl;
    return IsAudioUrl(first) ? first : IsAudioUrl(second) ? second : "";
}

bool Song::IsAudioUrl(std::string_view text)
{
    // Searches the whole text instead of its end, so an address with parameters after ".mp3"
    // passes. Extensions in capital letters don't match.
    return std::ranges::any_of(std::array{".mp3", ".wav", ".ogg"},
                               [&](const char* kind) { return text.find(kind) != text.npos; });
}

// Values for each difficulty, prices, dates

float Song::GetSpeedMultiple(Difficulty difficulty) const
{
    const float speed =
        ByDifficulty(difficulty, speedMultipleEasy, speedMultiple, speedMultipleHard, speedMultipleHell);
    constexpr float Fastest = 10;                    // players can't see notes that move faster
    // NaN also gives 1, because NaN > 0 is false. 12 gives 10, 2.5 stays 2.5, and -3 gives 1.
    return speed > 0 ? std::min(speed, Fastest) : 1; // at speed 0 no note would ever arrive
}

int Song::GetCoinBonus(Difficulty difficulty) const
{
    const int coins =
        ByDifficulty(difficulty, numCoinBonusEasy, numCoinBonusNormal, numCoinBonusHard, numCoinBonusHell);
    // -50 becomes -1, so callers must expect -1 as well as real amounts.
    return std::max(coins, -1); // a mistake in a song list must not take coins away
}

int Song::GetCoinUnlockPrice() const
{
    return NumCoinUnlockRuntime == -1 ? GameConfig::NUM_COIN_UNLOCK_EACH_SONG : NumCoinUnlockRuntime;
}

engine::DateTime Song::CreatedDate() const { return engine::DateTime::Parse(createdDate).value_or(engine::DateTime()); }

// Outside a level no song is new. A song created exactly on the date that the level returns counts
// as new.
bool Song::IsNew() const { return ILevelState::current && ILevelState::current->NewSongCreatedDate() <= CreatedDate(); }

std::string Song::ModOrWeekId() const
{
    if (!modId.empty())
        return modId;
    // Uses the part of the id before the first underscore: "week2_abc" gives "week2". An id
    // without an underscore falls back to weekId.
    size_t end = id.find('_');
    return end == id.npos ? weekId : id.substr(0, end);
}

bool Song::IsGameModeAvailable(GameMode mode) const
{
    const bool isOpponentPlayed = mode == GameMode::TwoJivler || mode == GameMode::CharacterTestV2;
    // Comes before the list, so a one-sided song refuses these two modes even if
    // gameModesAvailable names them. An empty list allows every mode that gets past this test.
    if (isOneSided && isOpponentPlayed)
        return false;
    return gameModesAvailable.empty() || std::ranges::find(gameModesAvailable, mode) != gameModesAvailable.end();
}

// Features that players unlock for each song

static std::string SwapKey(const Song& song) { return "IsUnlockChar2" + song.id; }

// Unlocks are found again by this exact text, so changing it, or the name of a mode, would lock
// the feature again. FreePlay has no prefix: song "abc" gives "unlock-note_up-abc".
static std::string NoteUpKey(const Song& song, GameMode mode)
{
    std::string prefix = mode == GameMode::FreePlay ? "" : std::string(NameOf(mode)) + "-";
    return prefix + "unlock-note_up-" + song.id;
}

bool Song::IsSwapCharacterUnlocked() const
{
    // A value below 1 in GameConfig turns the lock off for all songs. The tutorial and the default
    // song need no stored unlock.
    if (GameConfig::IS_LOCK_SWAP_CHARACTER < 1 || engine::StoredSettings().GetInt(SwapKey(*this)) > 0)
        return true;
    return id == TutorialId || id == DefaultId;
}

void Song::UnlockSwapCharacter() const { engine::StoredSettings().SetInt(SwapKey(*this), 1); }

bool Song::IsNoteUpUnlocked(GameMode mode) const
{
    return GameConfig::IS_LOCK_NOTE_UP < 1 || engine::StoredSettings().GetInt(NoteUpKey(*this, mode)) > 0;
}

void Song::UnlockNoteUp(GameMode mode) const { engine::StoredSettings().SetInt(NoteUpKey(*this, mode), 1); }

// For developers

void Song::LogInfo() const
{
    auto text = [](bool flag) { return flag ? "True" : "False"; };
    engine::LogInfo("id :: {} - fileID :: {} - songName :: {} - singer :: {} - unlock :: {} - isOnline :: {} - "
                    "hasSongData :: {}",
                    id, fileId, songName, singer, text(unlock), text(IsOnline), text(hasSongData));
}

std::string Song::BuildDisplayLabel() const
{
    // The separator is part of the size, so both disappear when the size is 0. A full label looks
    // like "☑3 - 12MB - Title - Singer - w3 -  - Mod - m1".
    std::string size = bundleFileSize > 0 ? engine::Text(bundleFileSize) + "MB - " : "";
    return engine::Format("{0}{1} - {2}{3} - {4} - {5} -  - {6} - {7}", isIncludeInBuild ? "☑" : "☐", week, size,
                          songName, singer, weekId, modName, modId);
}

} // namespace rvx

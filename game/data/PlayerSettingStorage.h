/// Stores the player's name and avatar, the characters and looks in use, the times of downloads, and the last unlocked
/// week.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/NonVolatineStorage.h"

namespace rvx {

class PlayerSettingStorage : public NonVolatineStorage {
public:
    // Used if the player has chosen nothing
    static constexpr const char* DefaultMapId = "default-map";
    static constexpr const char* DefaultNoteId = "default-note";
    static constexpr const char* DefaultBoyfriendId = "default-bf";
    static constexpr const char* DefaultOpponentId = "default-op";
    static constexpr const char* DefaultGirlfriendId = "default-gf";
    static constexpr const char* DefaultHealthBarId = "default-health-bar";
    static constexpr const char* DefaultTouchEffectId = "default-touch-effect";
    static constexpr const char* DefaultComboTextId = "default-combo-text";
    static constexpr const char* DefaultCountDownId = "default-count-down-start-game";
    static constexpr const char* DefaultComboTextEachTurnId = "default-combo-text-each-turn";

    static constexpr const char* NameKey = "PlayerNameKey";
    static constexpr size_t ShortestName = 4, LongestName = 15;
    /// Returns true for letters from A to Z, digits and spaces, because not every server and font has others.
    static bool MayStandInName(char letter);
    /// Returns true if the player could have typed this name.
    static bool IsPlayerName(std::string_view name);

    std::string GetPlayerName() const;
    void SetPlayerName(std::string_view name);
    bool HasPlayerName() const; ///< true if the name isn't "Anonymous"
    std::string GetAvatarId() const;
    void SetAvatarId(std::string_view id);
    int GetAvatarIndex() const;
    void SetAvatarIndex(int index);
    static constexpr const char* BackupDataIdKey = "GetBackupDataIdKey";
    /// Returns the id of the player's backup, and creates it in the first call. Whoever knows the id can open the
    /// backup, so it must not be logged.
    std::string GetBackupDataId();

    // Characters and looks in use. The screens of the collections store them, and this class reads them.
    std::string GetInUseBoyfriendId() const;
    std::string GetInUseGirlfriendId() const;
    std::string GetInUseOpponentId() const;
    std::string GetInUseMapId() const;
    std::string GetInUseNoteId() const;
    std::string GetInUseHealthBarId() const;
    std::string GetInUseTouchEffectId() const;
    std::string GetInUseComboTextId() const;
    std::string GetInUseComboTextEachTurnId() const;
    std::string GetInUseCountDownId() const;
    bool HasCustomBoyfriend() const;
    bool HasCustomGirlfriend() const;
    bool HasCustomOpponent() const;
    bool HasCustomNote() const;
    bool HasCustomHealthBar() const;
    bool HasCustomTouchEffect() const;
    bool HasCustomComboText() const;
    bool HasCustomComboTextEachTurn() const;
    bool HasCustomCountDown() const;
    void ClearInUseCharacters();
    void ClearInUseMapId();

    // Downloads. A time that can't be parsed counts as long ago.
    void SaveSongDataCachedTime(engine::DateTime time);
    void SaveSongDataAdsCachedTime(engine::DateTime time);
    bool IsSongDataCacheExpired() const; ///< also true if there is none
    bool IsSongDataAdsCacheExpired() const;
    void SaveSongAssetTime(std::string_view songId, engine::DateTime time);
    void ClearSongAssetTime(std::string_view songId);
    bool IsSongAssetExpired(std::string_view songId) const; ///< false if there is none

    // The last unlocked week of the current event, or of the story outside events
    int GetCurrentWeekUnlock() const;
    void SetCurrentWeekUnlock(int week);
    int GetNoteUpCurrentWeekUnlock() const;
    void SetNoteUpCurrentWeekUnlock(int week);
};

} // namespace rvx

/// The player's name and avatar, the characters and looks in use, the ages of downloads, the open week of the stories.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/NonVolatineStorage.h"

namespace rvx {

class PlayerSettingStorage : public NonVolatineStorage {
public:
    // What is in use when nothing was chosen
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

    std::string GetPlayerName() const;
    void SetPlayerName(std::string_view name);
    bool HasPlayerName() const; ///< any but "Anonymous"
    std::string GetAvatarId() const;
    void SetAvatarId(std::string_view id);
    int GetAvatarIndex() const;
    void SetAvatarIndex(int index);
    static constexpr const char* BackupDataIdKey = "GetBackupDataIdKey";
    /// Opens the player's backup to whoever knows it, so it belongs into no log.
    std::string GetBackupDataId();

    // The collections write what is chosen; here it is read.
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

    // Downloads. A time that can't be read counts as long ago.
    void SaveSongDataCachedTime(engine::DateTime time);
    void SaveSongDataAdsCachedTime(engine::DateTime time);
    bool IsSongDataCacheExpired() const; ///< also when there is none
    bool IsSongDataAdsCacheExpired() const;
    void SaveSongAssetTime(std::string_view songId, engine::DateTime time);
    void ClearSongAssetTime(std::string_view songId);
    bool IsSongAssetExpired(std::string_view songId) const; ///< never when there is none

    // Weeks of the present event, or of the stories outside events
    int GetCurrentWeekUnlock() const;
    void SetCurrentWeekUnlock(int week);
    int GetNoteUpCurrentWeekUnlock() const;
    void SetNoteUpCurrentWeekUnlock(int week);
};

} // namespace rvx

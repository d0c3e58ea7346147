/// The screen that lists single songs, for every game mode that uses such a list. Remembers the open tab and the place
/// in the list for each mode until the program ends.
#pragma once

#include "game/levels/SceneController.h"
#include "game/menus/freeplay/FreePlayTabHeaderControllerNew.h"
#include "game/menus/freeplay/ListSongController.h"

namespace rvx {

/// The row templates of one game mode. For each one that isn't set, the list keeps the template that it has.
struct FreePlaySetting {
    void Describe(engine::Describer&);
    using RowTemplate = engine::Ref<SongUI>;

    GameMode gameMode = GameMode::FreePlay; ///< the setting for FreePlay also serves modes without one
    RowTemplate songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab;
    RowTemplate songWithButtonPlayFullPrefab;
};

class FreePlayController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<ListSongController> listSongController;
    std::vector<FreePlaySetting> freePlaySettings;
    engine::Ref<engine::Label> modeName;
    engine::Ref<engine::Object> poster; ///< hidden while the greeter or the music player is shown
    GameMode gameMode = GameMode::FreePlay;
    bool scrolledToTop = false;
    engine::Ref<FreePlayTabHeaderControllerNew> tabHeaderController; ///< found among the descendants

    struct TabMemory {
        GameMode gameMode;
        int tab = ListSongController::ALL_SONGS; ///< a tab of ListSongController; -1 counts as ALL_SONGS
        std::string id;
        int scrollIndex = 0;    ///< index of the first visible row + 1
        std::string markedSong; ///< id of the song that the arrow keys had marked
    };
    static inline std::vector<TabMemory> tabMemories;

    void OpenSubScreen(std::string name) override;
    /// Opens a tab. If it is already open, scrolls its list to the top instead, and with the next call to the end.
    void SelectListSong(int tab, bool force, std::string id, int scrollIndex);
    engine::Routine SearchSong(std::string searchKey);
    void OnBackButtonClick();

    void OnEnabled() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    TabMemory& GetCurrentModeEntry();
    void ForgetMissingMod();
    void TakeRowsOfMode();
    void ShowModeName();
    bool JumpToWeek();
    void ShowNewSongs();
    engine::Routine ShowWebSongsWhenTheyCome();
    engine::Routine SelectListSongDeferred(int tab, bool force, std::string id, int scrollIndex);
};

} // namespace rvx

/// The screen of single songs, for all modes that are played so. It remembers each mode's tab and place in the list for
/// as long as the program runs.
#pragma once

#include "game/levels/SceneController.h"
#include "game/menus/freeplay/FreePlayTabHeaderControllerNew.h"
#include "game/menus/freeplay/ListSongController.h"

namespace rvx {

/// The rows of one mode. What is missing stays as the list has it.
struct FreePlaySetting {
    void Describe(engine::Describer&);
    using RowTemplate = engine::Ref<SongUI>;

    GameMode gameMode = GameMode::FreePlay; ///< this one also serves modes without a setting
    RowTemplate songPrefab, songPrefabNew, songPrefabLock, textNoticeSongPrefab, songAdsPrefab;
    RowTemplate songWithButtonPlayFullPrefab;
};

class FreePlayController : public SceneController {
public:
    void Describe(engine::Describer&);

    engine::Ref<ListSongController> listSongController;
    std::vector<FreePlaySetting> freePlaySettings;
    engine::Ref<engine::Label> modeName;
    engine::Ref<engine::Object> poster; ///< not while the greeter or the music player is there: they come before it
    GameMode gameMode = GameMode::FreePlay;
    bool scrolledToTop = false;
    engine::Ref<FreePlayTabHeaderControllerNew> tabHeaderController; ///< found below this one

    struct TabMemory {
        GameMode gameMode;
        int tab = ListSongController::ALL_SONGS; ///< -1: none
        std::string id;
        int scrollIndex = 0;    ///< one more than the first row that was seen
        std::string markedSong; ///< where the arrow keys were
    };
    static inline std::vector<TabMemory> tabMemories;

    void OpenSubScreen(std::string name) override;
    /// A second choice of the open tab scrolls the list to its top, a third one to its end.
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

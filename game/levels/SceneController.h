/// Base class of the controllers of all screens. Changes to other screens behind the loading overlay, and remembers
/// which panel of the screen was open.
///
///     LoadScene(SCENE_LEADERBOARD);    // in the controller of the screen that is left
///     ScreenReady();                   // in the new one, as soon as it is set up
#pragma once

#include "engine/scene/Scenes.h"
#include "game/chart/Song.h"
#include "game/core/DoTrigger.h"
#include "game/ui/OwnedCall.h"
#include "game/ui/SceneNames.h"

namespace rvx {

class SceneController : public engine::Component, public SceneNames {
public:
    void Describe(engine::Describer&);

    /// Changes to another screen. This one keeps running behind the loading overlay until the new one is loaded. Does
    /// nothing if a change is already under way.
    void LoadScene(std::string sceneName);
    /// Activates the loaded scene. If an advertisement is due, shows it first.
    virtual void AllowActiveScene();

    // Change the scene at once, without overlay or advertisement
    static void ChangeScene(std::string sceneName);
    virtual void GoToHome();
    void GoToModeSelect();
    virtual void ReloadScene();

    /// Shows a panel and remembers it for the next visit. An empty name opens the remembered panel. Doesn't close other
    /// panels.
    virtual void OpenSubScreen(std::string name);
    void OnCloseSubScreen();

    /// Starts the play of a song: downloads the song, then loads the play scene. `isContinueGame` keeps the scores of
    /// the run. If `isChangeSceneAfterLoaded` is false, the caller loads the play scene after `onLoadedSceneCb` was
    /// called.
    engine::Routine EnterGameCor(SongRef song, GameMode mod, Difficulty mode, bool isTryWeek, bool isContinueGame,
                                 bool isChangeSceneAfterLoaded, OwnedCall onLoadedSceneCb = {},
                                 bool isShowShortAds = false, std::function<void(float)> onProgress = {});

    /// Tells the player why a song can't be played. Calls `goOn` when the message is closed.
    static void DownloadSongFailPopup(View songId, OwnedCall goOn = {});
    /// Called by a play whose stage or music is missing. Tells the player, then returns to the home screen.
    virtual void OnMapNotFound(const SongRef& song);

    TriggerList listTrigger;          ///< animations and sounds for leaving the screen
    float delayTimeBeforeLoading = 0; ///< seconds between these triggers and the overlay
    bool isChangingScene = false;
    std::shared_ptr<engine::SceneLoad> loadSceneOperation; ///< activated by AllowActiveScene
    std::string currentSubScreen;
    std::vector<engine::Ref<engine::Object>> subScenes; ///< the panels of this screen

    void OnCreated() override;
    void OnStarted() override { OpenSubScreen(""); }

protected:
    /// Shows an advertisement and calls `goOn` when it has closed, or at once if there is none to show.
    void ShowAdBefore(bool isMain, std::function<void()> goOn);

private:
    engine::Routine ChangeRoutine(std::string sceneName);
    engine::Routine PrepareScene(std::string sceneName);
    /// Fires the triggers, then covers the screen.
    engine::Routine LeaveScreen();
    /// Removes the overlay and keeps this screen running if the requested scene doesn't exist.
    void StayWithout(View sceneName);
};

} // namespace rvx

/// Base of the controller that every screen has: it leads to other screens, under the loading overlay, and remembers
/// which panel of its own was open.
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

    /// The usual way to another screen: this one goes on below the overlay until the new one is there. While a change
    /// is under way, further ones do nothing.
    void LoadScene(std::string sceneName);
    /// Lets the loaded scene take over, after an advertisement when one is due.
    virtual void AllowActiveScene();

    // At once, without overlay or advertisement
    static void ChangeScene(std::string sceneName);
    virtual void GoToHome();
    void GoToModeSelect();
    virtual void ReloadScene();

    /// Shows a panel and remembers it for the next visit; "" opens the remembered one. Others stay open.
    virtual void OpenSubScreen(std::string name);
    void OnCloseSubScreen();

    /// From a chosen song to its play. `isContinueGame` keeps the scores of the run. Without `isChangeSceneAfterLoaded`
    /// the caller loads the play scene, when `onLoadedSceneCb` has told that everything is ready for it.
    engine::Routine EnterGameCor(SongRef song, GameMode mod, Difficulty mode, bool isTryWeek, bool isContinueGame,
                                 bool isChangeSceneAfterLoaded, OwnedCall onLoadedSceneCb = {},
                                 bool isShowShortAds = false, std::function<void(float)> onProgress = {});

    /// Says why the song can't be had. Behind it the screen goes on, or `goOn` leads away.
    static void DownloadSongFailPopup(View songId, OwnedCall goOn = {});
    /// In a play whose stage or music is missing: the message leads home.
    virtual void OnMapNotFound(const SongRef& song);

    TriggerList listTrigger;          ///< what happens when the screen is left: animations, sounds
    float delayTimeBeforeLoading = 0; ///< seconds between these and the overlay
    bool isChangingScene = false;
    std::shared_ptr<engine::SceneLoad> loadSceneOperation; ///< held until AllowActiveScene
    std::string currentSubScreen;
    std::vector<engine::Ref<engine::Object>> subScenes; ///< found by their names

    void OnCreated() override;
    void OnStarted() override { OpenSubScreen(""); }

protected:
    /// At once when there is none to show, else when it has closed.
    void ShowAdBefore(bool isMain, std::function<void()> goOn);

private:
    engine::Routine ChangeRoutine(std::string sceneName);
    engine::Routine PrepareScene(std::string sceneName);
    /// Fires the triggers, then covers the screen.
    engine::Routine LeaveScreen();
    /// When the scene that was to follow doesn't exist, this one goes on.
    void StayWithout(View sceneName);
};

} // namespace rvx

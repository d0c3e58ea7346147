/// The scene after a song. Shows the result and leads to the next song, to the same song again, or back to the menus.
/// After the player's first choice, further ones are ignored, unless the chosen scene can't be loaded.
#pragma once

#include "engine/motion/Animator.h"
#include "game/data/BoostItemType.h"
#include "game/levels/SceneController.h"

namespace rvx {

class GameResultSceneController : public SceneController {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    static inline engine::Ref<GameResultSceneController> ins; ///< the controller of the loaded result scene

    ObjectRef gGameResult, gGameOver;
    ObjectRef gWeekClear, gWeekClearXmas; ///< may be null
    ObjectRef itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemDuzorAvozBoostUseAutoPopup;

    std::shared_ptr<engine::SceneLoad> sceneLoadOperation; ///< the loading play scene, activated by AllowActiveScene
    bool isReplayPress = false;
    std::string loadingSceneName;

    void ShowResultScreen();
    void ShowWeekClearScreen();
    void ShowGameOverScreen(engine::Ref<engine::Animator> animator);
    void ShowBoostItemAutoUse(BoostItemType type);

    virtual void NextLevel();
    virtual void PresentResult();
    virtual void StartLoadNextLevel();
    void ReplayLevel();
    void NextLevelCorFinish();
    void AllowActiveScene() override;

    void OnBtnHomeClick();
    void OnBtnNextClick();
    void OnBtnClearWeekClick();
    void OnBtnReplayClick();
    void GoToPanel(std::string name); ///< opens a panel of the mode selection

    /// Returns false after the player has made a choice that leaves this scene. Checked before a song is bought or
    /// unlocked, too.
    bool CanLeave() const { return !isLeaving; }
    /// Starts leaving the scene. Returns true for the first caller only, which then has to load the next scene.
    bool BeginLeaving() { return !std::exchange(isLeaving, true); }

    void OnCreated() override;
    void OnStarted() override;

private:
    bool LeaveFor(std::string scene);
    void GoHome();
    engine::Routine GoTo(std::string scene);
    engine::Routine ReturnFromPractice();
    engine::Routine EnterSong(SongRef song, GameMode mode);
    engine::Routine NextLevelCor();
    engine::Routine ReplayCor();
    engine::Routine WaitForScene(std::shared_ptr<engine::SceneLoad> load);
    void CancelLeaving();
    void LeaveWeek();
    bool OpenEndOfStory();

    bool isLeaving = false;
    bool isWeekCleared = false; ///< the panel of the finished week is shown
};

} // namespace rvx

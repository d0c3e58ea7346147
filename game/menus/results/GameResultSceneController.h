/// The scene behind a finished song: shows the result, tells everybody who counts plays, and leads on: to the next
/// song, to the same one again, or out. The first choice wins; when it leads nowhere the screen can be used again.
#pragma once

#include "engine/motion/Animator.h"
#include "game/data/BoostItemType.h"
#include "game/levels/SceneController.h"

namespace rvx {

class GameResultSceneController : public SceneController {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    static inline engine::Ref<GameResultSceneController> ins; ///< of this scene

    ObjectRef gGameResult, gGameOver;
    ObjectRef gWeekClear, gWeekClearXmas; ///< the second one may be missing
    ObjectRef itemBoostUseAutoPopup, itemGhostTappingBoostUseAutoPopup, itemDuzorAvozBoostUseAutoPopup;

    std::shared_ptr<engine::SceneLoad> sceneLoadOperation; ///< the next play, held until AllowActiveScene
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
    void GoToPanel(std::string name); ///< of the mode selection

    /// False once a choice leads out of this scene. Buying and granting ask it too.
    bool CanLeave() const { return !isLeaving; }
    /// True for the one whose choice it is.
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
    engine::Routine Follow(std::shared_ptr<engine::SceneLoad> load);
    void Stay();
    void LeaveWeek();
    bool TellEndOfStory();

    bool isLeaving = false;
    bool isWeekCleared = false; ///< its screen is shown
};

} // namespace rvx

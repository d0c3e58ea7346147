#include "game/menus/home/HomeController.h"

#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/GameModes.h"
#include "game/levels/PanelTarget.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/SubScreens.h"
#include "game/menus/home/HomeServices.h"
#include "game/menus/home/ModeSelectController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/SceneLoading.h"

namespace rvx {

using namespace engine;

DESCRIBE(MatchedGameEventModel) { FIELDS(screenType, screenId) }

DESCRIBE(HomeController)
{
    BASES(SceneController)
    FIELDS(textIntroPrefab, webGameCatalog)
    RUNTIME(startupFinished, enterRequested)
    CALLABLE(EnterGame, OnLoadFreePlayScene, LoadAndShowOpenAds)
}

void HomeController::OnCreated()
{
    SceneController::OnCreated();
    SettingController::SettingDefaultLanguage();
}

void HomeController::OnStarted()
{
    SceneController::OnStarted();
    SettingController::ApplySetting();
    if (DebugTools::create)
        DebugTools::create();
    if (textIntroPrefab && GameConfig::ENABLE_INTRO_TEXT > 0)
        Instantiate(textIntroPrefab);
    Start(this, StartUp());
    ComingPlay::ins->previewRecordedData.reset();
}

// Entering the game

void HomeController::EnterGame()
{
    if (std::exchange(enterRequested, true))
        return;
    // If a story was open last, the normal one opens. The story with rising notes has its own locked weeks, which would
    // look like lost progress.
    const GameModeRules* last = FindModeOfPanel(RememberedSubScreen(SCENE_MODE_SELECT()));
    if (last && last->kind == ModeKind::Weeks && ModeSelectController::preSubscene.empty())
        ModeSelectController::preSubscene = RulesOf(GameMode::StoryMode).panel;
    if (loadSceneOperation)
        Start(this, Enter());
    else
        LoadScene(FirstMenu());
}

/// Returns the end of the story if the program was closed before the player saw it, else the mode selection.
std::string HomeController::FirstMenu()
{
    const std::string end = PendingEndOfStory;
    return SceneExists(end) ? end : SCENE_MODE_SELECT();
}

Routine HomeController::Enter()
{
    AudioManager2::Instance().PlaySFX("clickText");
    SceneLoading::Instance()->StartLoading();
    co_await SecondsReal(GameConfig::ANIM_TIME);
    AllowActiveScene();
    co_await loadSceneOperation;
    // This scene still exists, so the next one could not be opened. The menus can be.
    loadSceneOperation.reset();
    LoadScene(SCENE_MODE_SELECT());
}

void HomeController::OnLoadFreePlayScene(const MatchedGameEventModel& event)
{
    ChoosePanelTarget(event.screenType, event.screenId);
    ModeSelectController::preSubscene = event.screenType;
    EnterGame();
}

} // namespace rvx

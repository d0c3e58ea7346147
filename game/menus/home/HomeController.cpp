#include "game/menus/home/HomeController.h"

#include "engine/object/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/GameModes.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/SubScreens.h"
#include "game/levels/WayIn.h"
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

// Into the game

void HomeController::EnterGame()
{
    if (std::exchange(enterRequested, true))
        return;
    // Whoever left a story finds the usual one: locked weeks of rising notes would look like a lost one.
    const GameModeRules* last = FindModeOfPanel(RememberedSubScreen(SCENE_MODE_SELECT()));
    if (last && last->kind == ModeKind::Weeks && ModeSelectController::preSubscene.empty())
        ModeSelectController::preSubscene = RulesOf(GameMode::StoryMode).panel;
    if (loadSceneOperation)
        Start(this, Enter());
    else
        LoadScene(FirstMenu());
}

/// Who closed the program before the end of the story sees it first.
std::string HomeController::FirstMenu()
{
    const std::string end = UntoldEndOfStory;
    return SceneExists(end) ? end : SCENE_MODE_SELECT();
}

Routine HomeController::Enter()
{
    AudioManager2::Instance().PlaySFX("clickText");
    SceneLoading::Instance()->StartLoading();
    co_await SecondsReal(GameConfig::ANIM_TIME);
    AllowActiveScene();
    co_await loadSceneOperation;
    // Still here: what was to follow can't be opened, but the menus can.
    loadSceneOperation.reset();
    LoadScene(SCENE_MODE_SELECT());
}

void HomeController::OnLoadFreePlayScene(const MatchedGameEventModel& event)
{
    LeadTo(event.screenType, event.screenId);
    ModeSelectController::preSubscene = event.screenType;
    EnterGame();
}

} // namespace rvx

#include "game/ui/SceneNames.h"

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

/// Returns the wanted scene, or the built-in one if the wanted one doesn't exist: the configuration may name a variant
/// that this version doesn't have.
static std::string Variant(std::string wanted, const char* builtIn)
{
    if (SceneExists(wanted))
        return wanted;
    LogWarning("There is no scene {}: {} is used instead", wanted, builtIn);
    return builtIn;
}

// Both names stay the same for the whole run, even if the configuration changes, because other code stores and compares
// them.
const std::string& SceneNames::SCENE_MODE_SELECT()
{
    static const std::string name = Variant(fmt::format("ModeSelect{}", GameConfig::MODE_SELECT_3), "ModeSelect5");
    return name;
}

const std::string& SceneNames::SCENE_GAME_RESULT()
{
    constexpr const char* usual = "GameResult";
    static const std::string name =
        GameConfig::GAME_RESULT >= 1 ? Variant(fmt::format("{}{}", usual, GameConfig::GAME_RESULT), usual) : usual;
    return name;
}

bool SceneNames::IsLandscape(View sceneName)
{
    static constexpr View Lying[] = {SCENE_GAME_LANDSCAPE, SCENE_GAME_NOTE_UP_LANDSCAPE, SCENE_GAME_HTML5,
                                     SCENE_GAME_CONTAINER_LANDSCAPE};
    return std::ranges::count(Lying, sceneName) > 0;
}

bool SceneNames::IsPlay(View sceneName)
{
    auto has = [sceneName](View word) { return sceneName.find(word) != View::npos; };
    const bool isGame = has("Game") && !has("Result") && sceneName != SCENE_GAME_WEB_SHELL;
    return isGame || sceneName == SCENE_MUSIC_BATTLE;
}

void SceneNames::SetScreenOrientation(View sceneName)
{
    // On a touch screen, the device lies flat between the players.
    const bool isForTwo = sceneName == SCENE_GAME_TWO_JIVLER && !Input::Get().UsesFingers();
    const bool fillsWindow = !IsPlay(sceneName) || isForTwo;
    Screen::SetOrientation(IsLandscape(sceneName) ? ScreenOrientation::LandscapeLeft
                           : fillsWindow          ? ScreenOrientation::AutoRotation
                                                  : ScreenOrientation::Portrait);
}

bool SceneNames::IsSceneCanGetRewardFromBannerAd(View sceneName)
{
    static constexpr View Plays[] = {SCENE_GAME,
                                     SCENE_GAME_LANDSCAPE,
                                     SCENE_GAME_NOTE_UP,
                                     SCENE_GAME_NOTE_UP_LANDSCAPE,
                                     SCENE_GAME_CHALLENGE,
                                     SCENE_GAME_BRINDLE,
                                     SCENE_GAME_SHOTTING_GAME,
                                     SCENE_GAME_CHARACTER_TEST,
                                     SCENE_GAME_CHALLENGE_NOTE_UP,
                                     SCENE_GAME_CHALLENGE_BRINDLE,
                                     SCENE_GAME_CHALLENGE_SHOOTING_GAME,
                                     SCENE_GAME_CHARACTER_TEST_V2};
    return std::ranges::count(Plays, sceneName) > 0;
}

} // namespace rvx

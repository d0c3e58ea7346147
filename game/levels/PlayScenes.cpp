// The scene in which a mode plays a song.

#include "engine/view/Screen.h"
#include "game/content/Html5GameData.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/ui/SceneNames.h"

#include <string>
#include <utility>

namespace rvx {

using Scenes = SceneNames;
static constexpr std::pair<GameMode, std::string_view> ChallengeScenes[] = {
    {GameMode::FreePlay, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::StoryMode, Scenes::SCENE_GAME_CHALLENGE},
    {GameMode::BrindleFreePlay, Scenes::SCENE_GAME_CHALLENGE_BRINDLE},
    {GameMode::FreePlayShottingGame, Scenes::SCENE_GAME_CHALLENGE_SHOOTING_GAME},
    {GameMode::FreePlayNoteUp, Scenes::SCENE_GAME_CHALLENGE_NOTE_UP},
};

/// Returns a scene name made of the mode's name, or of its number if this version doesn't know the mode.
static std::string SceneNamedAfter(GameMode mode, const char* prefix)
{
    std::string_view name = NameOf(mode);
    return prefix + (name.empty() ? std::to_string(int(mode)) : std::string(name));
}

/// Returns true for loop music in a wide window, if its stage supports landscape.
static bool LiesWithWindow(const SongRef& song)
{
    return song && song->gameType == SongGameType::TUVO && engine::Screen::IsWindowWide() &&
           song->IsGameModeAvailable(GameMode::FreePlayLandscape);
}

/// Returns the scene for the current song, for modes that don't have their own scene.
static std::string_view SceneOfSong()
{
    const SongRef song = SongCatalog::ins->GetCurrentSong();
    const SongGameType type = song ? song->gameType : SongGameType::RVX;
    if (ModeChoice::ins->IsPCMode() || LiesWithWindow(song))
        return type == SongGameType::RVX ? Scenes::SCENE_GAME_LANDSCAPE : Scenes::SCENE_GAME_CONTAINER_LANDSCAPE;
    if (type == SongGameType::TUVO_HTML) {
        const auto& page = ComingPlay::ins->html5GameData;
        return page && page->useWebShell ? Scenes::SCENE_GAME_WEB_SHELL : Scenes::SCENE_GAME_HTML5;
    }
    return type == SongGameType::RVX ? Scenes::SCENE_GAME : Scenes::SCENE_GAME_CONTAINER;
}

std::string SongRun::GetSceneGameName() const
{
    const ModeChoice& mode = *ModeChoice::ins;
    if (mode.gameMode == GameMode::Challenge)
        return GetSceneGameChallengeName();
    if (NameOf(mode.gameMode).empty())
        return SceneNamedAfter(mode.gameMode, "Game");
    return std::string(mode.Rules().scene.empty() ? SceneOfSong() : mode.Rules().scene);
}

std::string SongRun::GetSceneGameChallengeName() const
{
    const GameMode played = ModeChoice::ins->gameModeChallenge;
    for (auto [mode, scene] : ChallengeScenes)
        if (mode == played)
            return std::string(scene);
    return SceneNamedAfter(played, "GameChallenge");
}

} // namespace rvx

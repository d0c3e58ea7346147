// For drive scripts: `play lamplight-strut hard` starts a song as the song list does, `play tutorial easy StoryMode` as
// the story does.
#include "engine/app/Drive.h"
#include "engine/scene/Scenes.h"
#include "game/levels/LevelController.h"
#include "game/levels/SceneController.h"

#include <fmt/core.h>

namespace rvx {

using namespace engine;

static Outcome PlaySong(const Drive::Words& words)
{
    const EnumInfo::Entry* difficulty = EnumOf<Difficulty>().Find(words.size() > 1 ? words[1] : "normal");
    const EnumInfo::Entry* mode = EnumOf<GameMode>().Find(words.size() > 2 ? words[2] : "FreePlay");
    if (words.empty() || words.size() > 3 || !difficulty || !mode)
        return Error{"expected a song; easy, normal, hard or hell; and a mode"};
    const Ref<LevelController> level = LevelController::ins;
    if (!level || !level->GetSong(words[0]))
        return Error{fmt::format("there is no song \"{}\"", words[0])};
    level->gameDifficultMode = Difficulty(difficulty->value);
    level->StartGame(GameMode(mode->value), words[0], false);
    const std::string scene = level->GetSceneGameName();
    SceneController::SetScreenOrientation(scene);
    LoadScene(scene);
    return Done{};
}

static const bool hasDriveCommand = Drive::AddCommand("play", PlaySong);

} // namespace rvx

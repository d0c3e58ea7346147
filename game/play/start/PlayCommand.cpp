/// For drive scripts: `play lamplight-strut hard` starts a song as the song list does.
#include "engine/app/Drive.h"
#include "engine/scene/Scenes.h"
#include "game/menus/levels/LevelController.h"

#include <algorithm>
#include <fmt/core.h>

namespace rvx {

using namespace engine;

static Outcome PlaySong(const Drive::Words& words)
{
    constexpr Difficulty all[] = {Difficulty::easy, Difficulty::normal, Difficulty::hard, Difficulty::hell};
    const std::string difficulty = words.size() > 1 ? words[1] : "normal";
    auto chosen = std::find_if(std::begin(all), std::end(all), [&](Difficulty d) { return NameOf(d) == difficulty; });
    if (words.empty() || words.size() > 2 || chosen == std::end(all))
        return Error{"expected a song and easy, normal, hard or hell"};
    const Ref<LevelController> level = LevelController::ins;
    if (!level || !level->GetSong(words[0]))
        return Error{fmt::format("there is no song \"{}\"", words[0])};
    level->gameDifficultMode = *chosen;
    level->StartGame(GameMode::FreePlay, words[0], false);
    LoadScene(level->GetSceneGameName());
    return Done{};
}

static const bool hasDriveCommand = Drive::AddCommand("play", PlaySong);

} // namespace rvx

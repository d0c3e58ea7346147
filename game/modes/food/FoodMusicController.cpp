#include "game/modes/food/FoodMusicController.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(FoodMusicController) { BASES(MusicController) }

void FoodMusicController::OnLoadMusicCompleted() { Start(this, Begin(++loads)); }

/// The jump into the song needs the field on which its notes lie.
Routine FoodMusicController::Begin(int load)
{
    co_await Until([this] { return gameController->IsMapReady(); });
    if (load != loads)
        co_return;
    ChooseExcerpt();
    MusicController::OnLoadMusicCompleted();
}

/// From where the opponent takes over to the first change of turn after the set time.
void FoodMusicController::ChooseExcerpt()
{
    const float length = musicPlayer->GetLength();
    float start = std::max(0.0f, length - GameConfig::TIME_FOOD_SONG) * SharedRandom().Float();
    if (start > 0)
        if (BoxRef turn = GetNextNoteSwap(start, PlayerSide))
            start = turn->start_time;
    float end = start + GameConfig::TIME_FOOD_SONG;
    if (BoxRef turn = GetNextNoteSwap(end, AnySide))
        end = turn->start_time;
    currentSong->startTime = start;
    currentSong->endTime = std::min(end, length);
}

} // namespace rvx

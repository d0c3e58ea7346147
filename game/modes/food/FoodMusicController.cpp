#include "game/modes/food/FoodMusicController.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(FoodMusicController) { BASES(MusicController) }

/// Chooses a random turn of the opponent as the start, and the first change of turn after TIME_FOOD_SONG seconds as the
/// end. The opponent's last turn is left out if the player has nothing to sing after it.
void FoodMusicController::ChooseExcerpt()
{
    const float length = musicPlayer->GetLength();
    const float latest = std::max(0.0f, length - GameConfig::TIME_FOOD_SONG);
    constexpr int Tries = 20;
    float start = 0;
    for (int i = 0; i < Tries && start == 0 && latest > 0; ++i)
        if (BoxRef turn = GetNextNoteSwap(latest * SharedRandom().Float(), PlayerSide))
            if (GetNextNoteSwap(turn->start_time, OpponentSide))
                start = turn->start_time;
    float end = start + GameConfig::TIME_FOOD_SONG;
    if (BoxRef turn = GetNextNoteSwap(end, AnySide))
        end = turn->start_time;
    currentSong->startTime = start;
    currentSong->endTime = std::min(end, length);
}

} // namespace rvx

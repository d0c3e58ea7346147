#include "game/modes/shooting/ShootingChallengeGameController.h"

#include "engine/object/Describe.h"
#include "game/levels/LevelController.h"
#include "game/modes/challenge/ChallengeEventHandler.h"

namespace rvx {

DESCRIBE(ShootingChallengeGameController)
{
    BASES(ShottingGameController, IGameActivityHandler)
    CALLABLE(GoToModeSelect)
}

static const bool handles =
    HandledActivities::Set<ShootingChallengeGameController, ChallengeEventCommand, FinishedSongActivity>();

void ShootingChallengeGameController::OnFirstFrame()
{
    ChallengePlay::OnFirstFrame();
    if (LevelController::ins)
        LevelController::ins->gameMode = GameMode::Challenge;
}

} // namespace rvx

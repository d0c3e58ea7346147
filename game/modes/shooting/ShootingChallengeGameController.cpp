/*
 * Joins challenge play with the shooting mode and registers the class for its two activities.
 */
#include "game/modes/shooting/ShootingChallengeGameController.h"

#include "engine/object/Describe.h"
#include "game/levels/ModeChoice.h"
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
    // Must follow the base call, because ShottingGameController::OnFirstFrame() sets another mode.
    if (ModeChoice::ins)
        ModeChoice::ins->gameMode = GameMode::Challenge;
}

} // namespace rvx

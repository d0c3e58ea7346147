/*
 * Describes the challenge controller to the engine and, during static initialisation, ties it to
 * the challenge command and the finished-song activity.
 */
#include "game/modes/upwards/DTUChallengeGameController.h"

#include "engine/object/Describe.h"
#include "game/modes/challenge/ChallengeEventHandler.h"

namespace rvx {

DESCRIBE(DTUChallengeGameController)
{
    BASES(DTUGameController, IGameActivityHandler)
    CALLABLE(GoToModeSelect)
}

static const bool handles =
    HandledActivities::Set<DTUChallengeGameController, ChallengeEventCommand, FinishedSongActivity>();

} // namespace rvx

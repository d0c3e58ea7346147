#include "game/levels/ComingPlay.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ComingPlay)
{
    RUNTIME(isSwapCharacter, isBotPlay, startTimeCustom, endTimeCustom, isCustomSong, tapAreaControlMode)
    RUNTIME(isSelectPlayer1, currentCharacterIndex, screenId, screenName)
    CALLABLE(ForgetChoices)
}

} // namespace rvx

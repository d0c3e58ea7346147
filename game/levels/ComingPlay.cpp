/*
 * Describes some fields of ComingPlay, and its method ForgetChoices, to the engine's object
 * system.
 */
#include "game/levels/ComingPlay.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(ComingPlay)
{
    RUNTIME(isSwapCharacter, isBotPlay, startTimeCustom, endTimeCustom, isCustomSong)
    RUNTIME(songsInTurn, isSelectPlayer1, currentCharacterIndex, screenId, screenName)
    CALLABLE(ForgetChoices)
}

} // namespace rvx

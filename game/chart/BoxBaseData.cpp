/*
 * Describes a note to the engine and makes the copies of it for the play.
 */
#include "game/chart/BoxBaseData.h"

#include "engine/object/Describe.h"
#include "game/chart/NoteMappingData.h"

namespace rvx {

DESCRIBE(BoxBaseData)
{
    FIELDS(note_id, mustHitSection, gfSection, note_tag, length, start_time, bpm, midi)
    RUNTIME(isGenerate, isPlayed, isSkip, isMapped, isBfVoice, isOpVoice, mappingItem, voiceDebugInfo,
            offsetSortingOrder, isMainNote, isCombineNote, turnIndex, isLastNoteOfTurn, isSetupMainSub)
}

BoxBaseData BoxBaseData::PlayCopy() const
{
    // Keeps everything else, including isGenerate and isSkip. The mappingItem is shared with the
    // original, not duplicated.
    BoxBaseData copy = *this;
    copy.isCombineNote = false;
    copy.turnIndex = 0;
    copy.isLastNoteOfTurn = false;
    return copy;
}

} // namespace rvx

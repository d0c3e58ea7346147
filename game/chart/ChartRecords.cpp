/*
 * Lists the fields of each chart record for engine::Describer, so a field added to a record must
 * be named here too if the describer is to see it.
 */
#include "game/chart/ChartRecords.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(SectionNoteEntry) { FIELDS(time, lane, length) }

DESCRIBE(ChartConvertEntry) { FIELDS(entries, tag) }

DESCRIBE(Note)
{
    FIELDS(sectionBeats, typeOfSection, gfSection, altAnim, mustHitSection, changeBPM, bpm, lengthInSteps, sectionNotes)
}

DESCRIBE(Level)
{
    FIELDS(song, notes, bpm, speed, player1, player2, player3, player4, gf, gfVersion, stage, splashSkin, arrowSkin,
           needsVoices, validScore)
}

DESCRIBE(LevelSong) { FIELDS(song) }

} // namespace rvx

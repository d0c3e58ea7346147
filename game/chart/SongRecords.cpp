/*
 * Lists the fields of the small song records for the describer; the stage object counts as
 * runtime.
 */
#include "game/chart/SongRecords.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(TimingMap)
{
    FIELDS(time, mapId)
    RUNTIME(map)
}

DESCRIBE(CharacterSongData) { FIELDS(songId, instOffsets) }

DESCRIBE(SongMusicPath) { FIELDS(musicPreviewPath, musicInstPath, musicVoicesPath, extension) }

} // namespace rvx

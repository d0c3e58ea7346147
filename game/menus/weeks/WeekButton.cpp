/*
 * Chooses the texts of the button by comparing the song that SongRun would start with the first
 * song of the week.
 */
#include "game/menus/weeks/WeekButton.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekButton) { FIELDS(atStart, halfWay, song) }

void WeekButton::ShowWeek(int week)
{
    const SongRef next = SongRun::ins->SongToStart(week);
    // Without a next song, the week counts as new. The list must not be empty when front is
    // called.
    const bool goesOn = next && next != SongCatalog::ins->GetWeekSong(week).front();
    atStart->SetActive(!goesOn);
    halfWay->SetActive(goesOn);
    if (goesOn)
        song->SetText(Format(Translated("goes on with {0}"), next->songName));
}

} // namespace rvx

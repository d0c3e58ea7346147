#include "game/menus/weeks/WeekButton.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/levels/LevelController.h"

namespace rvx {

using namespace engine;

DESCRIBE(WeekButton) { FIELDS(atStart, halfWay, song) }

void WeekButton::ShowWeek(int week)
{
    const LevelController& levels = *LevelController::ins;
    const SongRef next = levels.SongToStart(week);
    const bool goesOn = next && next != levels.GetWeekSong(week).front();
    atStart->SetActive(!goesOn);
    halfWay->SetActive(goesOn);
    if (goesOn)
        song->SetText(Format(Translated("goes on with {0}"), next->songName));
}

} // namespace rvx

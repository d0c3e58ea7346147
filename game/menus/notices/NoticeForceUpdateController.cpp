#include "game/menus/notices/NoticeForceUpdateController.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/StoryWeeks.h"

#include <algorithm>

namespace rvx {

DESCRIBE(NoticeForceUpdateController)
{
    FIELDS(container)
    CALLABLE(OnUpdateNow)
}

/// Doesn't show the notice if the page of the next version has no address, because the player can't close the notice.
void NoticeForceUpdateController::OnStarted()
{
    if (ShouldShowForceUpdate() && !GameConfig::NEW_VERSION_GAME_URL_FORCE_UPDATE.empty())
        container->SetActive(true);
}

bool NoticeForceUpdateController::ShouldShowForceUpdate()
{
    return GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0 && AreRequiredWeeksCleared();
}

/// Returns true if enough weeks are finished. The setting is the number of the last one, counted from 0; -1 means all
/// weeks. If there are fewer weeks, returns false.
bool NoticeForceUpdateController::AreRequiredWeeksCleared()
{
    const std::vector<WeekInfo> weeks = StoryWeeks();
    const int last = GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
    const int needed = last == -1 ? int(weeks.size()) : last + 1;
    if (needed > int(weeks.size()))
        return false;
    return std::all_of(weeks.begin(), weeks.begin() + std::max(0, needed), [](const WeekInfo& week) {
        return PlayerDataPrefs::IsWeekComplete(GameMode::StoryMode, week.weekId);
    });
}

void NoticeForceUpdateController::OnUpdateNow() { engine::OpenLink(GameConfig::NEW_VERSION_GAME_URL_FORCE_UPDATE); }

} // namespace rvx

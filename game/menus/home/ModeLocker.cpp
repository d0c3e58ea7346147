#include "game/menus/home/ModeLocker.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/levels/LevelController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ModeLocker) { FIELDS(lockIcon, modeWarning) }
DESCRIBE(ChallengeModeLocker) { BASES(ModeLocker) }
DESCRIBE(BrindleModeLocker) { BASES(ModeLocker) }

bool ModeLocker::IsLocked() const
{
    return GetUnlockWeek() >= LevelController::ins->GetMaxWeekUnlocked(GameMode::StoryMode);
}

std::string ModeLocker::GetUnlockWeekName() const
{
    const int week = GetUnlockWeek();
    const LevelController::Songs songs = LevelController::ins->GetWeekSong(week);
    if (!songs.empty())
        return songs.front()->singer;
    return "Week " + (week > 0 ? CommonUtils::OrdinalText(week) : std::to_string(week));
}

void ModeLocker::ShowLockedMessage()
{
    modeWarning->ShowWarning(Format(Translated(LockedText()), GetUnlockWeekName()));
}

void ModeLocker::OnStarted()
{
    button = Get<Button>();
    const bool isLocked = IsLocked();
    lockIcon->SetActive(isLocked);
    if (!isLocked)
        return;
    button->colors.normal = Color{0.5f, 0.5f, 0.5f, 1};
    CommonUtils::ClearClickListeners(button);
    button->click.Add(this, [this] { ShowLockedMessage(); });
}

static int WithinStory(int week) { return std::min(week, LevelController::ins->GetMaxWeek()); }

int ChallengeModeLocker::GetUnlockWeek() const { return WithinStory(GameConfig::CHALLENGE_UNLOCK_WEEK); }

std::string_view ChallengeModeLocker::LockedText() const
{
    return "Clear {0} in STORY MODE to unlock.\n----------------\n<color=#1AA200>Hard mode with multi target, dare you "
           "to play.</color>";
}

int BrindleModeLocker::GetUnlockWeek() const { return WithinStory(GameConfig::BRINDLE_MODE_UNLOCK_WEEK); }

std::string_view BrindleModeLocker::LockedText() const
{
    return "Clear {0} in STORY MODE to unlock.\n----------------\n<color=#1AA200>Hop the ball follow the "
           "music.</color>";
}

} // namespace rvx

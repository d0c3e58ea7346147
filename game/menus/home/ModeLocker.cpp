/*
 * Decides once, when a mode's button starts, whether the mode is locked, and if so makes the
 * button show a warning instead of opening it. The subclasses supply only a week setting and a
 * text. The week that results from the setting is compared with the stored story progress, and its
 * name is what the warning tells the player to clear.
 */
#include "game/menus/home/ModeLocker.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ModeLocker) { FIELDS(lockIcon, modeWarning) }
DESCRIBE(ChallengeModeLocker) { BASES(ModeLocker) }
DESCRIBE(BrindleModeLocker) { BASES(ModeLocker) }
DESCRIBE(ShottingGameModeLocker) { BASES(ModeLocker) }
DESCRIBE(NodeUpModeLocker) { BASES(ModeLocker) }
DESCRIBE(TwoJivlerModeLocker) { BASES(ModeLocker) }
DESCRIBE(CharacterTestModeLocker) { BASES(ModeLocker) }

/// Returns true until the week is finished or a later one was unlocked. Only unlocked weeks that are stored count, not
/// those that are open to everybody. If the week is the last one, it must be finished.
bool ModeLocker::IsLocked() const
{
    const int week = GetUnlockWeek();
    // With week 3, a stored unlock of week 5 opens the mode even if week 3 isn't completed. An
    // unlock of week 3 itself isn't enough, because the comparison is strict.
    const bool isBehind = std::ranges::any_of(Weeks::ins->weeksInfo, [week](const WeekInfo& later) {
        return later.week > week && PlayerDataPrefs::IsWeekUnlocked(GameMode::StoryMode, later.weekId);
    });
    return !isBehind && !Weeks::ins->IsWeekCompleted(GameMode::StoryMode, week);
}

std::string ModeLocker::GetUnlockWeekName() const
{
    const int week = GetUnlockWeek();
    for (const WeekInfo& info : Weeks::ins->weeksInfo)
        if (info.week == week)
            return Translated(info.weekName); // the name that the story's list of weeks shows
    // Reached if the list has no such week. Numbers below 1 skip OrdinalText, so 0 gives "Week 0".
    return "Week " + (week > 0 ? CommonUtils::OrdinalText(week) : std::to_string(week));
}

void ModeLocker::ShowLockedMessage()
{
    // The text is translated while it still contains {0}, so one translation serves for every week
    // name.
    modeWarning->ShowWarning(Format(Translated(LockedText()), GetUnlockWeekName()));
}

void ModeLocker::OnStarted()
{
    button = Get<Button>();
    const bool isLocked = IsLocked();
    lockIcon->SetActive(isLocked);
    if (!isLocked)
        return;
    button->colors.normal = Shade;
    // The earlier listeners have to go before the message is added, or a click would still open
    // the locked mode.
    CommonUtils::ClearClickListeners(button);
    button->click.Add(this, [this] { ShowLockedMessage(); });
}

// The member week is a reference to the setting, so a setting that changes after construction
// counts from the next call on.
int ConfiguredModeLocker::GetUnlockWeek() const { return WeekThatUnlocks(week); }

// Leaves the color tag open, so each text that is appended must end with </color>. It is a macro
// because only literals can be joined this way.
#define CLEAR_TO_UNLOCK "Clear {0} in STORY MODE to unlock.\n----------------\n<color=#1AA200>"

ChallengeModeLocker::ChallengeModeLocker()
    : ConfiguredModeLocker(GameConfig::CHALLENGE_UNLOCK_WEEK,
                           CLEAR_TO_UNLOCK "Hard mode with multi target, dare you to play.</color>")
{}

BrindleModeLocker::BrindleModeLocker()
    : ConfiguredModeLocker(GameConfig::BRINDLE_MODE_UNLOCK_WEEK,
                           CLEAR_TO_UNLOCK "Hop the ball follow the music.</color>")
{}

ShottingGameModeLocker::ShottingGameModeLocker()
    : ConfiguredModeLocker(GameConfig::SHOTTING_GAME_MODE_UNLOCK_WEEK,
                           CLEAR_TO_UNLOCK "Aim at the notes, and shoot them in time</color>")
{}

NodeUpModeLocker::NodeUpModeLocker()
    : ConfiguredModeLocker(GameConfig::NODE_UP_MODE_UNLOCK_WEEk,
                           CLEAR_TO_UNLOCK "Music note will move from bottom to top.</color>")
{}

TwoJivlerModeLocker::TwoJivlerModeLocker()
    : ConfiguredModeLocker(GameConfig::TWO_JIVLER_MODE_UNLOCK_WEEK,
                           CLEAR_TO_UNLOCK "2 Player vs offline in single screen.</color>")
{}

CharacterTestModeLocker::CharacterTestModeLocker()
    : ConfiguredModeLocker(GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK,
                           CLEAR_TO_UNLOCK "Play test your character</color>")
{}

} // namespace rvx

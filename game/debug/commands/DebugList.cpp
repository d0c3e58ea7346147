/*
 * Registers short codes with the console and carries them out. The bound functions are static, so
 * a command needs no DebugList object: it reaches its targets through singletons and static
 * stores. Commands for progress write to the stored player data, the character swap acts on the
 * coming play and on a loaded one, and the clock commands set or reset the debug time. A few
 * commands only log values.
 */
#include "game/debug/commands/DebugList.h"

#include "engine/app/Console.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/core/GameClock.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SettingController.h"
#include "game/debug/panel/DebugPanel.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/Weeks.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"
#include "game/progress/PlayerInfoController.h"
#include "game/stage/MapData.h"

#include <set>

namespace rvx {

using namespace engine;

DESCRIBE(DebugList) { FIELDS(listTestObject) }

void DebugList::OnStarted()
{
    // Works both ways: the objects are shown if the debug panel is allowed and hidden if not.
    // Entries of the list may be empty.
    for (const Ref<Object>& object : listTestObject)
        if (object)
            object->SetActive(DebugPanel::IsAllowed());
    // The bound functions differ in their parameter: "uac" has none, "kc" takes a whole number and
    // "dct" a text.
    Console::Add("kc", "Never die", NotDie);
    Console::Add("uw", "Unlock Story Mode", UnlockStoryModeWeek);
    Console::Add("un", "Unlock Note Up Mode", UnlockNoteUpModeWeek);
    Console::Add("sc", "Swap Character", SwapCharacter);
    Console::Add("uac", "Unlock all Challenge", UnlockAllChallenge);
    Console::Add("dct", "Debug Change Time", DebugChangeTime);
    Console::Add("drt", "Debug Reset Time", DebugResetTime);
    Console::Add("dsc", "Debug Set Player Coin", DebugSetPlayerCoin);
    Console::Add("dgpp", "Debug Get PlayerPref", DebugGetPlayerPrefInfo);
    Console::Add("duac", "Debug Unlock All Character", DebugUnlockAllCharacter);
    Console::Add("dgvi", "Debug Log Volume Info", DebugLogVolumeInfo);
}

void DebugList::NotDie(int isOn) { GameController::notDie = isOn >= 0; }

// Progress

/// Unlocks and finishes the weeks up to `last`. If several weeks have the same number, takes the first of them.
static void FinishWeeks(int last, GameMode mode)
{
    std::set<int> done;
    for (const WeekInfo& week : Weeks::ins->weeksInfo) {
        // The range is tested before the insertion, and the insertion fails for a number that is
        // already in the set. With `last` = 2 and the weeks -1, 0, 1, 1, 2, 3, this finishes 0,
        // the first 1, and 2.
        if (week.week < 0 || week.week > last || !done.insert(week.week).second)
            continue;
        PlayerDataPrefs::SetWeekComplete(mode, week.weekId, 1);
        PlayerDataPrefs::SetWeekUnlocked(mode, week.weekId, 1);
    }
}

void DebugList::UnlockStoryModeWeek(int last)
{
    // The current week and the flags of the single weeks are stored separately, so both are
    // written. A negative number is stored here too, but finishes no week.
    ApplicationStorageFactory::Instance().PlayerSettingStorage.SetCurrentWeekUnlock(last);
    FinishWeeks(last, GameMode::StoryMode);
}

void DebugList::UnlockNoteUpModeWeek(int last)
{
    // Note Up has its own current week and its own mode for the flags, so the progress of the
    // normal story mode stays as it is.
    ApplicationStorageFactory::Instance().PlayerSettingStorage.SetNoteUpCurrentWeekUnlock(last);
    FinishWeeks(last, GameMode::StoryModeNoteUp);
}

void DebugList::UnlockAllChallenge() { ApplicationStorageFactory::Instance().ChallengeStorage.UnlockAllChallenges(); }
void DebugList::DebugSetPlayerCoin(int coins)
{
    // The update gets no amount as an argument, so the new one is stored before the call.
    PlayerDataPrefs::SetPlayerCoin(coins);
    PlayerInfoController::Instance().UpdatePlayerCoin();
}

// The play

void DebugList::SwapCharacter()
{
    // A reference, so the flip changes ComingPlay itself. A second call restores the first state.
    bool& isSwapped = ComingPlay::ins->isSwapCharacter;
    isSwapped = !isSwapped;
    // Outside a play one of these links can be null. Then only the flag changes.
    if (GameStatic::ins && GameStatic::ins->gameController && GameStatic::ins->gameController->mapData)
        GameStatic::ins->gameController->mapData->SwapCharacter();
}

// The clock

void DebugList::DebugChangeTime(const std::string& text)
{
    // The day comes first: 03/04/2030 is the third of April. Text that can't be read gives an
    // empty value, and the clock and the debug mode stay untouched.
    const std::optional<DateTime> moment = DateTime::Read(text, DateForm::DayFirst);
    if (!moment)
        return LogWarning("\"{}\" is no time. Write it like 25/12/2030 08:00:00", text);
    PlayerDataPrefs::isDebugMode = true; // the time only applies in debug mode, which is off in scripts
    GameClock::SetDebugTime(*moment);
}

void DebugList::DebugResetTime() { GameClock::ResetDebugTime(); }

// Values for the log

/// Logs a stored setting as all three types. A setting has only one type, so the other two lines show the default.
void DebugList::DebugGetPlayerPrefInfo(const std::string& key)
{
    LogInfo("(int){}={}", key, StoredSettings().GetInt(key, 0));
    LogInfo("(float){}={}", key, Text(StoredSettings().GetFloat(key, 0)));
    LogInfo("(string){}={}", key, StoredSettings().GetText(key, ""));
}

void DebugList::DebugLogVolumeInfo() { LogInfo("gameVolume = {}", Text(SettingController::CurrentVolume)); }

} // namespace rvx

/*
 * In debug mode, adds a stored offset to the device's clock, so a time that was set keeps running.
 */
#include "game/core/GameClock.h"

#include "game/data/PlayerDataPrefs.h"

namespace rvx {

using namespace engine;

DateTime GameClock::Now()
{
    DateTime now = LocalNow();
    return PlayerDataPrefs::isDebugMode ? now + TimeSpan{PlayerDataPrefs::GetDebugOffsetTicks()} : now;
}

int64_t GameClock::NowMilliseconds() { return Now().UnixMilliseconds(); }

void GameClock::SetDebugTime(DateTime target)
{
    // At 10:00 with a target of 12:00, the stored text is two hours in ticks.
    PlayerDataPrefs::SetDebugOffsetTime(std::to_string((target - LocalNow()).ticks));
}

void GameClock::ResetDebugTime() { PlayerDataPrefs::SetDebugOffsetTime(""); }

} // namespace rvx

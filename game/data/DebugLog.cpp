/*
 * Passes messages on to the engine's log, with "[DEBUG] " before warnings and errors too.
 */
#include "game/data/DebugLog.h"

#include "game/data/PlayerDataPrefs.h"

namespace rvx {

bool DebugLog::IsOn() { return PlayerDataPrefs::isDebugMode; }

void DebugLog::WriteLine(engine::LogLevel level, std::string_view text)
{
    engine::WriteLog(level, "[DEBUG] " + std::string(text));
}

} // namespace rvx

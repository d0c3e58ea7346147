/// A copy of the program's settings as they were at its last start, for the day when their file is damaged, emptied or
/// gone. What is missing then waits until the player has said whether it shall come back, through any number of starts.
#pragma once

#include "engine/base/Settings.h"

#include <functional>

namespace engine {

/// After the settings were read: a new copy, or what the old one has more is set aside for the player.
void CopySettings(const Settings& settings);
/// After something was deleted on purpose, which shall not come back.
void CopySettingsAnew();

bool IsSettingsCopyOffered();
/// Takes it back in place of what the program has written since. `choose` may change or erase what is taken, where the
/// newer value is the better one.
void TakeSettingsCopy(const std::function<void(Settings& copy)>& choose);
/// For good.
void RefuseSettingsCopy();

} // namespace engine

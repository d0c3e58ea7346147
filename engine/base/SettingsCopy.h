/// Keeps a copy of the program's settings from its last start, in case their file is damaged, emptied or deleted. The
/// lost values are then offered to the player, at every start until the player takes or refuses them.
#pragma once

#include "engine/base/Settings.h"

#include <functional>

namespace engine {

/// Called after the settings were read. If they are intact, makes a new copy. If they are damaged or empty, sets the
/// lost values of the old copy aside, to offer them to the player.
void CopySettings(const Settings& settings);
/// Saves the settings after values were deleted on purpose, and makes a new copy, so that they are not offered again.
void CopySettingsAnew();

bool IsSettingsCopyOffered();
/// Restores the offered values, which replace newer ones. `choose` may change or erase offered values before that,
/// where the newer value is better.
void TakeSettingsCopy(const std::function<void(Settings& copy)>& choose);
/// Deletes the offered values.
void RefuseSettingsCopy();

} // namespace engine

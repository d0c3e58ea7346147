/// A copy of the program's settings as they were at its last start, for the day when their file is damaged. It then
/// waits until the player has said whether what is missing shall come back: further damage leaves it alone.
#pragma once

#include "engine/base/Settings.h"

namespace engine {

/// After the settings were read: a new copy, or the old one is set aside for the player.
void CopySettings(const Settings& settings);
/// Also when all of it was deleted on purpose.
void CopySettingsAnew();

bool IsSettingsCopyOffered();
/// Takes what is missing from it, or nothing. Either way the offer ends.
void AnswerSettingsCopy(bool isWanted);

} // namespace engine

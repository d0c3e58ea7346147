/*
 * Answers yes or no from the current level, the screen, the configuration or the stored settings.
 * The answers are worked out anew on each call and nothing is remembered here, so a change shows
 * only when someone asks again.
 */
#include "game/ui/enable/ObjectEnableConditions.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/data/GameConfig.h"
#include "game/data/LevelState.h"
#include "game/data/RemoteConfig.h"
#include "game/ui/enable/ConfigField.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(BaseObjectEnableCondition) {}

DESCRIBE(ObjectEnableByGameModeCondition)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(gameModes, notInMode)
}

DESCRIBE(ObjectEnableByScreenOrientation)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(screenOrientationAvaiables)
}

DESCRIBE(ObjectEnableByEngineVersionCondition)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(minVersion, maxVersion)
}

DESCRIBE(ObjectEnableByAddress)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(addresses)
}

DESCRIBE_ENUM(ConditionMode, AND, OR)
DESCRIBE(ObjectEnableByMultiGameConfig)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(gameConfigVariableName, conditionMode)
}

DESCRIBE(ObjectEnableByPlayerPref)
{
    BASES(BaseObjectEnableCondition)
    FIELDS(key, value)
    OVERLOADED(SetEnable)
}

// Null entries count as met, and so does an empty list.
bool AllEnabled(const ConditionList& conditions)
{
    return std::ranges::all_of(conditions, [](const auto& condition) { return !condition || condition->IsEnabled(); });
}

bool ObjectEnableByGameModeCondition::IsEnabled()
{
    // Without a level, the mode counts as FreePlay. With FreePlay in the list, the condition is
    // then met, unless notInMode turns the answer around.
    const GameMode mode = ILevelState::current ? ILevelState::current->GetGameMode() : GameMode::FreePlay;
    return (std::ranges::count(gameModes, mode) > 0) != notInMode;
}

bool ObjectEnableByScreenOrientation::IsEnabled()
{
    return std::ranges::count(screenOrientationAvaiables, Screen::Orientation()) > 0;
}

bool ObjectEnableByEngineVersionCondition::IsEnabled()
{
    const int version = GameConfig::GAME_VERSION_INT();
    return minVersion <= version && version <= maxVersion;
}

bool ObjectEnableByAddress::IsEnabled()
{
    return std::ranges::any_of(addresses, [](const std::string& address) {
        std::string value = RemoteConfig::GetRemoteConfigsValueAsString(address, "");
        // A text field of GameConfig replaces the remote value, even if the field is empty.
        // Without such a field, the remote value stays.
        ConfigField::ReadText(address, value);
        return !value.empty();
    });
}

bool ObjectEnableByMultiGameConfig::IsEnabled()
{
    // Stops at the first value that decides. For the values 1 and 0, AND fails at the 0 and OR
    // succeeds at the 1. If no name is known, AND is met and OR isn't.
    const bool needsAll = conditionMode == ConditionMode::AND;
    for (const std::string& name : gameConfigVariableName)
        if (std::optional<int> value = ConfigField::Int(name); value && (*value > 0) != needsAll)
            return !needsAll;
    return needsAll;
}

bool ObjectEnableByPlayerPref::IsEnabled() { return StoredSettings().ViewText(key) == value; }

void ObjectEnableByPlayerPref::SetEnable(bool enable)
{
    if (enable)
        SetEnable(value);
    else
        StoredSettings().Erase(key);
}

// Needs a real std::string: a bare literal would convert to bool and choose the other overload.
void ObjectEnableByPlayerPref::SetEnable(const std::string& text) { StoredSettings().SetText(key, text); }

} // namespace rvx

/// Conditions for showing objects. They only return an answer: an ObjectEnableManager or ObjectEnableController asks
/// them, and shows or hides the objects.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/Screen.h"
#include "game/data/GameMode.h"

#include <string>
#include <vector>

namespace rvx {

class BaseObjectEnableCondition : public engine::Component {
public:
    void Describe(engine::Describer&);
    virtual bool IsEnabled() = 0;
};

using ConditionList = std::vector<engine::Ref<BaseObjectEnableCondition>>;

/// Returns whether all conditions are met. Doesn't check those behind the first one that fails.
bool AllEnabled(const ConditionList& conditions);

class ObjectEnableByGameModeCondition : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<GameMode> gameModes;
    bool notInMode = false; ///< if true, in all other modes
};

class ObjectEnableByScreenOrientation : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<engine::ScreenOrientation> screenOrientationAvaiables;
};

class ObjectEnableByEngineVersionCondition : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    int minVersion = 0, maxVersion = 99999; ///< compared with GameConfig::GAME_VERSION_INT, both included
};

/// Met if the configuration has an address for at least one of these services.
class ObjectEnableByAddress : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<std::string> addresses; ///< remote keys like BACKUPURL, or fields of GameConfig
};

enum class ConditionMode { AND, OR };

class ObjectEnableByMultiGameConfig : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<std::string> gameConfigVariableName; ///< switches of GameConfig; unknown names are ignored
    ConditionMode conditionMode = ConditionMode::AND;
};

class ObjectEnableByPlayerPref : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;
    void SetEnable(bool enable); ///< stores `value`, or deletes the setting
    void SetEnable(const std::string& text);

    std::string key, value; ///< met if the stored setting `key` has this text
};

} // namespace rvx

/// Questions whether something may be shown. They answer when a manager or controller asks, and do nothing else.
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

/// Asks in their order until one says no.
bool AllEnabled(const ConditionList& conditions);

class ObjectEnableByGameModeCondition : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<GameMode> gameModes;
    bool notInMode = false; ///< in all others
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

    int minVersion = 0, maxVersion = 99999; ///< as GameConfig::GAME_VERSION_INT counts, both included
};

/// Something on a server: the configuration says where one of these services is.
class ObjectEnableByAddress : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<std::string> addresses; ///< keys, like BACKUPURL, or fields of GameConfig
};

enum class ConditionMode { AND, OR };

class ObjectEnableByMultiGameConfig : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;

    std::vector<std::string> gameConfigVariableName; ///< switches of GameConfig; unknown ones don't count
    ConditionMode conditionMode = ConditionMode::AND;
};

class ObjectEnableByPlayerPref : public BaseObjectEnableCondition {
public:
    void Describe(engine::Describer&);
    bool IsEnabled() override;
    void SetEnable(bool enable); ///< stores the value, or nothing
    void SetEnable(const std::string& text);

    std::string key, value; ///< a text of the stored settings
};

} // namespace rvx

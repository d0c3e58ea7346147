/// The testers' commands, which change progress and state: docs/testing-tools.md lists them.
#pragma once

#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace rvx {

class DebugList : public NewestSingleton<DebugList> {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listTestObject; ///< only active in debug mode

    void OnStarted() override;

    static void NotDie(int isOn); ///< 0 or more: players can't lose; less than 0: they can
    static void UnlockStoryModeWeek(int last);
    static void UnlockNoteUpModeWeek(int last);
    static void SwapCharacter();
    static void UnlockAllChallenge();
    static void DebugChangeTime(const std::string& text);
    static void DebugResetTime();
    static void DebugSetPlayerCoin(int coins);
    static void DebugGetPlayerPrefInfo(const std::string& key);
    static void DebugUnlockAllCharacter(int kind);
    static void DebugLogVolumeInfo();
};

} // namespace rvx

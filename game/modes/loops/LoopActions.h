/// A recording of the loop music is the list of what the player did, and when.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

/// The numbers are stored and shared.
enum class LoopGameActionType { OnClick, ToggleMute, ToggleSolo, Finish, OnHorror, RestartAll };
std::string_view NameOf(LoopGameActionType type);

struct LoopGameActionTrackingData {
    void Describe(engine::Describer&);

    LoopGameActionType actionType = LoopGameActionType::OnClick;
    float time = 0;          ///< seconds since the start
    int slotIndex = -1;      ///< -1: none
    int characterIndex = -1; ///< of the icon
    bool isPlay = false;     ///< has been done again
};

using LoopActions = std::vector<std::shared_ptr<LoopGameActionTrackingData>>;

struct LoopGameActionTrackingDataWrapper {
    void Describe(engine::Describer&);

    std::string songId;
    LoopActions actionTrackingDatas;
    bool isSaved = false; ///< it lies in the song's list
};

float RoundActionTime(float seconds); ///< to hundredths, ties to the even one

/// One line of text to hand on, and back. Rounds the times of the actions that it is given.
std::string WriteSharedLoops(const std::string& songId, const LoopActions& actions);
engine::Result<LoopGameActionTrackingDataWrapper> ReadSharedLoops(std::string text);

} // namespace rvx

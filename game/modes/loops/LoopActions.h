/// Recordings of the loop music. A recording is a list of the player's actions with their times.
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

/// The numbers are stored in recordings and shared with other players, so they must not change.
enum class LoopGameActionType { OnClick, ToggleMute, ToggleSolo, Finish, OnHorror, RestartAll };
std::string_view NameOf(LoopGameActionType type);

struct LoopGameActionTrackingData {
    void Describe(engine::Describer&);

    LoopGameActionType actionType = LoopGameActionType::OnClick;
    float time = 0;          ///< seconds since the start of the recording
    int slotIndex = -1;      ///< -1: none
    int characterIndex = -1; ///< number of the icon; -1: none
    bool isPlay = false;     ///< has been replayed
};

using LoopActions = std::vector<std::shared_ptr<LoopGameActionTrackingData>>;

struct LoopGameActionTrackingDataWrapper {
    void Describe(engine::Describer&);

    std::string songId;
    LoopActions actionTrackingDatas;
    bool isSaved = false; ///< is in the song's list of recordings
};

float RoundActionTime(float seconds); ///< to hundredths of a second; halves go to the even number

/// Write a recording as one line of text that players can share, and read it back. Writing also rounds the times of the
/// given actions.
std::string WriteSharedLoops(const std::string& songId, const LoopActions& actions);
engine::Result<LoopGameActionTrackingDataWrapper> ReadSharedLoops(std::string text);

} // namespace rvx

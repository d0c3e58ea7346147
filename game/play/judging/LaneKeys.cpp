#include "game/play/judging/LaneKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "game/core/FrameOrder.h"
#include "game/play/judging/Touching.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LaneKeys)
{
    FIELDS(keys, isOpponent)
    ORDER(FrameOrder::LaneKeys)
}

void LaneKeys::OnStarted()
{
    for (const std::string& key : keys)
        codes.push_back(Input::KeyFromName(key));
}

void LaneKeys::OnDisabled()
{
    std::erase_if(Input::Get().keyFingers, [this](const Input::KeyFinger& finger) {
        return std::find(codes.begin(), codes.end(), finger.key) != codes.end();
    });
}

/// Returns true if keys press lanes now. This includes the countdown, so that keys, like fingers, can be held down
/// before the notes move.
static bool TakesKeys(const GameController& play)
{
    const bool isCountingDown = play.isPreparing() && play.isGameStarted;
    return play.TakesTouches() || isCountingDown;
}

bool LaneKeys::WentDown() const
{
    const Ref<GameController> play = GameController::THIS;
    const size_t letters = std::min(codes.size(), size_t(GameController::LaneCount));
    const auto end = play && TakesKeys(*play) ? codes.end() : codes.begin() + long(letters);
    return std::any_of(codes.begin(), end, [](int place) { return Input::Get().WentDownAt(place); });
}

/// Tells the input and the play which lane each key presses. Runs in each frame, because lanes move when the window
/// changes its shape. Each key also gets a position on the screen, so that an object above the lanes, like the dialog
/// of the tutorial, reacts to it as to a finger.
void LaneKeys::OnFrame()
{
    OnDisabled();
    const Ref<GameController> play = GameController::THIS;
    if (!play || !TakesKeys(*play))
        return;
    const GameController::Objects& lanes = play->GetDefaultBoxPos(isOpponent, isOpponent);
    for (size_t i = 0; i < codes.size() && !lanes.empty(); ++i) {
        const size_t lane = i % lanes.size();
        const Vec3 target = play->GetPressPoint(int(lane), isOpponent);
        Input::Get().keyFingers.push_back({codes[i], play->mainCamera->WorldToScreen(target).XY()});
        play->touching.laneOfKey[codes[i]] = {int(lane), lanes[lane]->transform.Position().x, isOpponent};
    }
}

} // namespace rvx

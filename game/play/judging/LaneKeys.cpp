#include "game/play/judging/LaneKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "game/core/FrameOrder.h"
#include "game/play/GameController.h"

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

/// Like a finger, a key may lie on its lane before the notes move.
static bool TakesKeys(const GameController& play)
{
    const bool isCountingDown = play.isPreparing() && play.isGameStarted && play.canTouchedNote;
    return play.TakesTouches() || isCountingDown;
}

/// In each frame: cameras zoom, tap areas move, and windows change their shape.
void LaneKeys::OnFrame()
{
    OnDisabled();
    const Ref<GameController> play = GameController::THIS;
    if (!play || !TakesKeys(*play))
        return;
    for (size_t i = 0; i < codes.size(); ++i) {
        const Vec3 place = play->mainCamera->WorldToScreen(play->GetPressPoint(int(i & 3), isOpponent));
        Input::Get().LayKey(codes[i], {place.x, place.y});
    }
}

} // namespace rvx

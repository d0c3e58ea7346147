/*
 * Restarts a wait in each frame in which the pointer moves, a button is held or no song is
 * playing, and hides the pointer once the wait exceeds `seconds`.
 */
#include "game/play/hud/RestingPointer.h"

#include "engine/input/Input.h"
#include "engine/input/MousePointer.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

DESCRIBE(RestingPointer) { FIELDS(seconds) }

void RestingPointer::OnFrame()
{
    const Input& input = Input::Get();
    const bool isPlaying = GameController::THIS && GameController::THIS->isPlaying();
    if (!isPlaying || input.MouseHeld() || input.MousePosition() != place)
        movedAt = Time::RealNow();
    place = input.MousePosition();
    ShowMousePointer(Time::RealNow() < movedAt + seconds);
}

// Without this, a pointer hidden at that moment would stay hidden.
void RestingPointer::OnDisabled() { ShowMousePointer(true); }

} // namespace rvx

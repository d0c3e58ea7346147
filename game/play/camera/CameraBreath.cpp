/*
 * Counts the ticks of the music and starts a small camera zoom on every everyBeats-th one,
 * provided that a note changed the focus recently.
 */
#include "game/play/camera/CameraBreath.h"

#include "engine/motion/Tween.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/music/MusicController.h"

namespace rvx {

using namespace engine;

DESCRIBE(CameraBreath) { FIELDS(depth, everyBeats) }

void CameraBreath::OnStarted()
{
    if (GameController::THIS)
        GameController::THIS->musicController->Add(&GetObject());
}

void CameraBreath::Tick(int bpm)
{
    const Ref<GameController> play = GameController::THIS;
    // The order matters: ticks outside of play aren't counted.
    if (!play || !play->isPlaying() || ++beats < everyBeats)
        return;
    beats = 0;
    const float length = 60.0f / float(bpm) * float(everyBeats);
    // At 120 bpm and 2 beats, length is 1 second. The zoom takes 0.9 of it, so its own tween is
    // over before the next one is due.
    const bool isSung = play->timeSinceFocusChange < length; // each hit begins it anew
    // The song's own zooms are not to be disturbed.
    if (isSung && !HasTweens(play->mapCamera))
        play->cameraWork.AddCameraZoom(depth, 0, length * 0.9f);
}

} // namespace rvx

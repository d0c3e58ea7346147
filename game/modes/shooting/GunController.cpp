#include "game/modes/shooting/GunController.h"

#include "engine/input/Input.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/core/FrameOrder.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(GunController)
{
    FIELDS(gunSightTrans, gunTrans, gunShotEff, audioSource, gunID, defaultSightX, gunLocalPosition, gunLocalRotation)
    FIELDS(minSightX, maxSightX)
    ORDER(FrameOrder::TappableSprites) // before the play, which shoots where the sight is in this frame
}
DESCRIBE(GunsConfig) { FIELDS(listGuns) }

Ref<GunController> GunsConfig::GetGun(std::string_view id) const
{
    auto found = std::ranges::find_if(listGuns, [id](const Ref<GunController>& gun) { return gun->gunID == id; });
    return found != listGuns.end() ? *found : listGuns.empty() ? Ref<GunController>() : listGuns.front();
}

void GunController::OnStarted()
{
    ins = this;
    mouse = Input::Get().MousePosition();
    Transform& sight = gunSightTrans->transform;
    sight.SetLocalPosition({defaultSightX, sight.LocalPosition().y, sight.LocalPosition().z});
    gunTrans->transform.SetLocalPosition(gunLocalPosition * size);
    gunTrans->transform.SetLocalRotation({});
}

void GunController::SetGunPosXConfig(float min, float max)
{
    minSightX = min;
    maxSightX = max;
}

void GunController::SetSize(float newSize)
{
    size = newSize;
    gunTrans->transform.SetLocalPosition(gunLocalPosition * size);
    gunTrans->transform.SetLocalScale({size, size, 1});
}

// Aiming

void GunController::OnFrame()
{
    const bool isPaused = GameController::THIS && GameController::THIS->IsPaused();
    if (isPaused || FollowsMouse()) // in a pause, mouse and fingers press buttons
        draggedBy = NoFinger;
    else
        Drag();
}

/// Moves the sight to the mouse pointer. Returns false if the mouse isn't used, so that fingers can move the sight.
bool GunController::FollowsMouse()
{
    const Input& input = Input::Get();
    const Vec2 before = std::exchange(mouse, input.MousePosition());
    const Ref<GameController> play = GameController::THIS;
    if (!play || (mouse == before && !input.MouseHeld()))
        return false;
    Aim(play->mainCamera->ScreenToWorld({mouse.x, mouse.y, 0}).x);
    return true;
}

/// Moves the sight by the distance that the first finger was dragged. Putting the finger down doesn't move it.
void GunController::Drag()
{
    const std::vector<Touch>& touches = Input::Get().Touches();
    const int finger = touches.empty() ? NoFinger : touches.front().finger;
    // True also for a finger that was down before the gun appeared.
    const bool isOther = std::exchange(draggedBy, finger) != finger;
    if (finger == NoFinger)
        return;
    const Touch& touch = touches.front();
    if (touch.phase == TouchPhase::Began || isOther) {
        touchStartX = touch.position.x;
        sightStartX = gunSightTrans->transform.LocalPosition().x;
    } else if (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary) {
        const float way = (touch.position.x - touchStartX) / float(Screen::Width());
        Aim(sightStartX + way * (maxSightX - minSightX) * 2);
    }
}

void GunController::Aim(float wanted)
{
    constexpr float DegreesOfRange = 86, LeastYaw = -63, MostYaw = 23;
    const float range = maxSightX - minSightX, x = std::clamp(wanted, minSightX, maxSightX);
    gunSightTrans->transform.SetLocalPosition({x, gunSightTrans->transform.LocalPosition().y, 0});
    const float yaw = std::clamp(gunLocalRotation.y + x * DegreesOfRange / range, LeastYaw, MostYaw);
    // The gun is seen from above, so its yaw is a rotation of the picture.
    gunTrans->transform.SetLocalRotation({0, 0, gunLocalRotation.y - yaw});
}

// Firing

void GunController::PlayShot(bool isLoop)
{
    constexpr float Pulse = 1.6f, PulseTime = 0.05f, KickTime = 0.1f;
    if (gunShotEff)
        gunShotEff->Play();
    if (audioSource && SettingController::IsGunSFXOn) {
        audioSource->SetTime(0);
        audioSource->Play();
    }
    StopShotEffLoop();
    Recoil();
    Sequence shot(gunSightTrans);
    shot.Id(gunSightTrans);
    shot.Append(Scale(gunSightTrans, Pulse, PulseTime)).Interval(KickTime - PulseTime);
    shot.Append(Scale(gunSightTrans, 1, PulseTime));
    if (isLoop)
        shot.Loops(-1).OnCycle([this] { RestartShotEffect(); });
}

/// Moves the gun back along its barrel and forward again.
void GunController::Recoil()
{
    constexpr float Kick = 0.22f, Time = 0.1f;
    const float angle = gunTrans->transform.LocalRotation().z * DegreesToRadians;
    PunchMove(gunTrans, {std::sin(angle) * Kick, -std::cos(angle) * Kick, 0}, Time, 2, 1).Id(gunSightTrans);
}

void GunController::RestartShotEffect()
{
    Recoil();
    if (gunShotEff) {
        gunShotEff->Stop();
        gunShotEff->Play();
    }
    if (audioSource && SettingController::IsGunSFXOn)
        audioSource->SetTime(0);
}

void GunController::StopShotEffLoop()
{
    KillTweens(gunSightTrans);
    gunSightTrans->transform.SetLocalScale({1, 1, 1});
    gunTrans->transform.SetLocalPosition(gunLocalPosition * size);
}

} // namespace rvx

// Zooms, shakes, slow motion, and the choice of who is in the middle of the picture. To show another part of the stage,
// the stage is moved instead of the camera.
#include "game/play/camera/CameraWork.h"

#include "engine/base/Numbers.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Time.h"
#include "engine/view/Camera.h"
#include "game/core/DelayedAction.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/hud/GameUI.h"
#include "game/play/notes/BoxBase.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

// Zoom

/// Stores the zoom even if the player has disabled camera effects, so that it applies as soon as they are enabled
/// again.
void CameraWork::SetCameraZoom(float zoom, float duration, Ease ease)
{
    if (zoom == 0)
        return;
    stageZoom = zoom;
    if (SettingController::IsCameraEffectEnable)
        ZoomStage(zoom, duration, ease);
}

void CameraWork::ZoomStage(float zoom, float duration, Ease ease)
{
    KillTweens(play.mapCamera);
    play.mapCameraSize = std::max(play.mapCameraBaseSize / zoom, play.fieldLayout.LeastMapSize());
    if (play.mapCameraSize <= 0)
        return;
    if (duration > 0)
        Change(play.mapCamera, &Camera::size, play.mapCameraSize, duration).Ease(ease);
    else
        play.mapCamera->size = play.mapCameraSize;
    play.fieldLayout.KeepFloorAboveTapArea(); // the late hook that does the same may already have run in this frame
}

void CameraWork::KeepStageZoom()
{
    ZoomStage(SettingController::IsCameraEffectEnable ? stageZoom : 1, 0, Ease::Linear);
}

/// Applies the setting for camera effects, which the player can change during a pause.
void CameraWork::ApplySetting()
{
    const bool isOn = SettingController::IsCameraEffectEnable;
    KeepStageZoom();
    if (!isOn) {
        KillTweens(play.mainCamera);
        play.mainCamera->size = play.mainCameraBaseSize;
    }
    if (const ObjectRef hud = play.gameUI ? play.gameUI->hudContainer : nullptr) {
        KillTweens(hud);
        const float zoom = isOn && hudZoom > 0 ? hudZoom : 1;
        hud->transform.SetLocalScale({zoom, zoom, zoom});
    }
}

void CameraWork::AddCameraZoom(float fraction, float hudAmount, float duration)
{
    if (!SettingController::IsCameraEffectEnable)
        return;
    KillTweens(play.mapCamera);
    const float peak = play.mapCameraSize - play.mapCameraSize * fraction;
    if (peak <= 0)
        return;
    play.mapCamera->size = peak;
    Change(play.mapCamera, &Camera::size, play.mapCameraSize, duration);
    if (hudAmount != 0)
        AddCameraHudZoom55(hudAmount, duration, Ease::Linear);
}

void CameraWork::SetMainCamZoom46(float size, float duration)
{
    if (!SettingController::IsCameraEffectEnable)
        return;
    KillTweens(play.mainCamera);
    if (size > 0)
        Change(play.mainCamera, &Camera::size, size, duration);
}

/// Returns null if the player has disabled camera effects.
static Ref<Object> ZoomableHud(const GameController& play)
{
    return play.gameUI && SettingController::IsCameraEffectEnable ? play.gameUI->hudContainer : nullptr;
}

void CameraWork::SetCameraHudZoom54(float zoom, float duration, Ease ease)
{
    if (zoom == 0)
        return;
    hudZoom = zoom; // stored even if camera effects are disabled
    const ObjectRef hud = ZoomableHud(play);
    if (!hud)
        return;
    KillTweens(hud);
    if (zoom > 0)
        Scale(hud, zoom, duration).Ease(ease);
}

void CameraWork::AddCameraHudZoom54(float amount, float duration, float returnDuration, Ease ease)
{
    const ObjectRef hud = ZoomableHud(play);
    if (!hud)
        return;
    KillTweens(hud);
    if (hudZoom <= 0)
        return;
    Scale(hud, hudZoom + amount, duration).Ease(ease).OnComplete([this, returnDuration] {
        if (const ObjectRef container = ZoomableHud(play))
            Scale(container, hudZoom, returnDuration);
    });
}

void CameraWork::AddCameraHudZoom55(float amount, float duration, Ease ease)
{
    const ObjectRef hud = ZoomableHud(play);
    const float peak = hudZoom + amount;
    if (!hud || peak <= 0)
        return;
    auto bounce = [&](const ObjectRef& object, TweenId id) {
        KillTweens(id);
        object->transform.SetLocalScale({peak, peak, peak});
        Scale(object, hudZoom, duration).Ease(ease).Id(id);
    };
    bounce(hud, hud);
    if (play.tTapArea)
        bounce(play.tTapArea, "AddHudZoom_TapArea1");
    if (play.tTapArea2)
        bounce(play.tTapArea2, "AddHudZoom_TapArea2");
}

// Shakes

namespace {

/// Reads "seconds, strength". Missing or invalid numbers are 0, and then there is no shake.
struct ShakeText {
    explicit ShakeText(std::string_view text)
    {
        const size_t comma = text.find(',');
        duration = ParseFloat(text.substr(0, comma)).value_or(0);
        if (comma != std::string_view::npos)
            intensity = ParseFloat(text.substr(comma + 1, text.find(',', comma + 1) - comma - 1)).value_or(0);
    }
    float duration = 0, intensity = 0;
};

} // namespace

void CameraWork::ScreenShake(std::string_view stage, std::string_view camera, bool position, bool rotation, bool scale)
{
    const ObjectRef targets[] = {play.mapData ? &play.mapData->GetObject() : nullptr, &play.mainCamera->GetObject()};
    const ShakeText texts[] = {ShakeText(stage), ShakeText(camera)};
    for (size_t i = 0; i < std::size(targets); ++i) {
        const auto [duration, intensity] = texts[i];
        if (!targets[i] || duration <= 0 || intensity == 0)
            continue;
        // Completes the previous shake of this kind first, so that the new one starts from the resting position.
        auto begin = [i](std::string_view kind) {
            const TweenId id(fmt::format("ScreenShake{}{}", i, kind));
            KillTweens(id, true);
            return id;
        };
        const Vec3 strength{intensity, intensity, intensity};
        if (position) {
            const TweenId id = begin("position");
            ShakeMove(targets[i], strength, duration).Id(id);
        }
        if (rotation) {
            const TweenId id = begin("rotation");
            ShakeRotate(targets[i], strength * 90, duration).Id(id);
        }
        if (scale) {
            const TweenId id = begin("scale");
            ShakeScale(targets[i], strength, duration).Id(id);
        }
    }
}

void CameraWork::ScreenShakePosition(std::string_view stage, std::string_view camera)
{
    ScreenShake(stage, camera, true, false, false);
}
void CameraWork::ScreenShakeRotation(std::string_view stage, std::string_view camera)
{
    ScreenShake(stage, camera, false, true, false);
}
void CameraWork::ScreenShakeScale(std::string_view stage, std::string_view camera)
{
    ScreenShake(stage, camera, false, false, true);
}

// Focus

/// Returns the character's own focus point if it has one, else a point on the side that faces the other singer.
Vec3 GameController::GetFocusPoint(Character& character)
{
    const MapData& stage = *mapData;
    if (const Ref<Object> point = character.GetFocusTransform())
        return point->transform.Position();
    const Ref<Character> other = &character == stage.myPlayer.Get()   ? stage.opPlayer
                                 : &character == stage.opPlayer.Get() ? stage.myPlayer
                                                                      : Ref<Character>();
    const bool facesLeft = other && character.GetCenterPosition().x > other->GetCenterPosition().x;
    return {(facesLeft ? character.GetLeftPosition() : character.GetRightPosition()).x, 0, 0};
}

void GameController::FocusCharacter(CharacterRef character)
{
    if (cameraWork.isFocusingObject)
        return;
    timeSinceFocusChange = 0;
    KillTweens(background);
    if (!character || isFocusLocked) {
        MoveWorldX(background, 0, cameraFocusDuration);
        return;
    }
    focusedCharacter = character;
    const Vec3 point = GetFocusPoint(*character);
    const Vec3 place = background->transform.Position();
    // If the singers stand beside the lanes, the stage isn't moved sideways, because that would bring a singer behind
    // the lanes.
    const float x = fieldLayout.isNear ? 0 : place.x - point.x;
    const float middle = mapCamera->GetTransform().Position().y;
    MoveWorld(background, {x, point.y == 0 ? 0 : place.y - point.y + middle, 0}, cameraFocusDuration);
}

void CameraWork::LockFocusCharacter()
{
    play.isFocusLocked = true;
    play.FocusCharacter({});
}

void GameController::CheckFocusCharacterChange(NoteRef note)
{
    const float now = float(Time::SceneNow());
    auto turnTo = [&](const CharacterRef& singer, bool isOpponent) {
        FocusCharacter(singer);
        lastFocusChangeTime = now;
        isFocusOnOpponent = isOpponent;
    };
    auto firstOf = [](const MapData::Characters& singers) {
        return singers.empty() ? CharacterRef() : singers.front();
    };

    const BoxRef& data = note->boxBaseData;
    if (mapData->isUseGfSection && data && data->gfSection && mapData->girlFriendPlayer)
        return turnTo(firstOf(mapData->GetGirlFriendPlayer(data->note_tag)), data->mustHitSection);
    if (now - lastFocusChangeTime <= GameConfig::MIN_TIME_CHANGE_FOCUS)
        return;
    const MapData::Characters& opponents = mapData->opPlayers;
    isFocusOnOpponent =
        focusedCharacter && (focusedCharacter == mapData->opPlayer ||
                             std::find(opponents.begin(), opponents.end(), focusedCharacter) != opponents.end());
    const CharacterRef singer =
        firstOf(note->isOpponent ? mapData->GetOpPlayer(note->noteTag) : mapData->GetMyPlayer(note->noteTag));
    const bool isSeen = !focusedCharacter || (singer && focusedCharacter->tag == singer->tag);
    if (isFocusOnOpponent != note->isOpponent || !isSeen)
        turnTo(singer, note->isOpponent);
}

void GameController::FocusObject(ObjectRef object)
{
    cameraWork.focusedObject = object;
    cameraWork.isFocusingObject = true;
    cameraWork.isFollowingObject = false;
    cameraWork.focusObjectElapsed = 0;
    KillTweens(background);
    const Vec3 place = background->transform.Position(), point = object->transform.Position();
    const float middle = mapCamera->GetTransform().Position().y;
    MoveWorld(background, {place.x - point.x, place.y - point.y + middle, 0}, cameraFocusDuration).OnComplete([this] {
        cameraWork.isFollowingObject = true;
        cameraWork.focusBackgroundOrigin = background->transform.Position();
        if (cameraWork.focusedObject)
            cameraWork.focusObjectOrigin = cameraWork.focusedObject->transform.LocalPosition();
    });
}

/// Moves the stage against the movement of the focused object, so that the object keeps its place on the screen.
void CameraWork::FollowFocusedObject()
{
    if (!isFocusingObject || !isFollowingObject)
        return;
    const bool isOver = focusObjectDuration != -1 && focusObjectElapsed >= focusObjectDuration;
    if (focusedObject && !isOver) {
        focusObjectElapsed += Time::Delta();
        const Vec3 way = focusedObject->transform.LocalPosition() - focusObjectOrigin;
        play.background->transform.SetPosition(focusBackgroundOrigin - way * play.background->transform.LocalScale().x);
        return;
    }
    isFocusingObject = isFollowingObject = false;
    focusObjectDuration = -1;
    MoveWorld(play.background, {}, play.cameraFocusDuration);
}

// Slow motion. Each new scene starts at normal speed, even if slow motion wasn't finished.

void CameraWork::StartSlowMotion() { Time::SetScale(0.5f * play.gameSpeed); }

void CameraWork::FinishSlowMotion() { Time::SetScale(play.gameSpeed); }

void CameraWork::SetSlowMotionInTime(int seconds)
{
    StartSlowMotion();
    Start(&play, DelayedAction::Run(float(seconds), [this] { FinishSlowMotion(); }));
}

} // namespace rvx

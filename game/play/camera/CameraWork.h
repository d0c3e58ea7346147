/// Zooms, shakes, slow motion, and the choice of who is in the middle of the picture. To show another part of the
/// stage, the stage is moved instead of the camera.
#pragma once

#include "engine/motion/Tween.h"
#include "game/play/PlayPart.h"

namespace rvx {

class CameraWork : public PlayPart {
public:
    using PlayPart::PlayPart;

    void SetCameraZoom(float zoom, float duration, engine::Ease ease);
    void AddCameraZoom(float fraction, float hudAmount, float duration);
    void SetMainCamZoom46(float size, float duration);
    void SetCameraHudZoom54(float zoom, float duration, engine::Ease ease);
    void AddCameraHudZoom54(float amount, float duration, float returnDuration, engine::Ease ease);
    void AddCameraHudZoom55(float amount, float duration, engine::Ease ease);

    float StageZoom() const { return stageZoom; } ///< zoom that the song has set, even if camera effects are disabled
    void ApplySetting();
    void KeepStageZoom();                ///< applies the zoom again, for example after the window has changed
    void ForgetZoom() { stageZoom = 1; } ///< the next song sets its own zoom

    /// Each text is "seconds, strength". `stage` shakes the stage, `camera` shakes the main camera.
    void ScreenShake(std::string_view stage, std::string_view camera, bool position, bool rotation, bool scale);
    void ScreenShakePosition(std::string_view stage, std::string_view camera);
    void ScreenShakeRotation(std::string_view stage, std::string_view camera);
    void ScreenShakeScale(std::string_view stage, std::string_view camera);

    void StartSlowMotion();
    void FinishSlowMotion();
    void SetSlowMotionInTime(int seconds);

    // Focus: the singer or object that is moved to the middle of the picture
    void SetCameraSpeed55(float duration) { play.cameraFocusDuration = duration; }
    void AddCameraSpeed55(float amount) { play.cameraFocusDuration += amount; }
    void LockFocusCharacter();
    void UnlockFocusCharacter() { play.isFocusLocked = false; }
    void SetTimeCameraFocusObject(float seconds) { focusObjectDuration = seconds; }
    void FollowFocusedObject();

    bool isFocusingObject = false, isFollowingObject = false;
    ObjectRef focusedObject;
    float focusObjectDuration = -1; ///< seconds; -1: no limit
    float focusObjectElapsed = 0;
    engine::Vec3 focusBackgroundOrigin, focusObjectOrigin;

private:
    void ZoomStage(float zoom, float duration, engine::Ease ease);

    float stageZoom = 1, hudZoom = 1;
};

} // namespace rvx

/// Zooms, shakes and slow motion. The cameras themselves stand still: the stage is moved under them.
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

    float StageZoom() const { return stageZoom; } ///< as the song wants it
    void ApplySetting();
    void KeepStageZoom();                ///< the camera has got another size
    void ForgetZoom() { stageZoom = 1; } ///< the next song has its own

    /// "seconds, strength" each
    void ScreenShake(std::string_view stage, std::string_view camera, bool position, bool rotation, bool scale);
    void ScreenShakePosition(std::string_view stage, std::string_view camera);
    void ScreenShakeRotation(std::string_view stage, std::string_view camera);
    void ScreenShakeScale(std::string_view stage, std::string_view camera);

    void StartSlowMotion();
    void FinishSlowMotion();
    void SetSlowMotionInTime(int seconds);

    // Who is in the picture
    void SetCameraSpeed55(float duration) { play.cameraFocusDuration = duration; }
    void AddCameraSpeed55(float amount) { play.cameraFocusDuration += amount; }
    void LockFocusCharacter();
    void UnlockFocusCharacter() { play.isFocusLocked = false; }
    void SetTimeCameraFocusObject(float seconds) { focusObjectDuration = seconds; }
    void FollowFocusedObject();

    bool isFocusingObject = false, isFollowingObject = false;
    ObjectRef focusedObject;
    float focusObjectDuration = -1; ///< no limit
    float focusObjectElapsed = 0;
    engine::Vec3 focusBackgroundOrigin, focusObjectOrigin;

private:
    void ZoomStage(float zoom, float duration, engine::Ease ease);

    float stageZoom = 1, hudZoom = 1;
};

} // namespace rvx

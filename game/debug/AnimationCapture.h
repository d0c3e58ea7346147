/// Saves an animation as numbered pictures: `frame_0000.png` and so on. Their background is transparent if the camera's
/// is. `tools/gifs/make` uses it to create singers that consist of GIF files. The key C stops and continues the
/// capture.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/view/Camera.h"

#include <string>

namespace rvx {

class AnimationCapture : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Camera> captureCamera;
    engine::Ref<engine::Object> targetObject; ///< the object whose animator plays the animation
    std::string folderName = "AnimationFrames";
    std::string animationName = "spritemap1"; ///< name of a state of the animator
    int frameRate = 10;                       ///< pictures per second, at most
    bool autoCaptureWhenStart = true;
    bool autoStopCaptureWhenEnd = true; ///< after the animation was played once

    engine::Ref<engine::Animator> targetAnimator;
    int frameIndex = 0;
    std::string folderPath;
    bool isCapturing = false;
    float captureInterval = 1, captureTimer = 0;

    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void CaptureFrame();
};

} // namespace rvx

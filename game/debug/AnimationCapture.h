/// Turns an animation into numbered pictures: `frame_0000.png` and so on, with a transparent ground if the camera's is.
/// `tools/gifs/make` makes singers of GIF files with it. The key C stops and goes on.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/view/Camera.h"

#include <string>

namespace rvx {

class AnimationCapture : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Camera> captureCamera;
    engine::Ref<engine::Object> targetObject; ///< its animator plays
    std::string folderName = "AnimationFrames";
    std::string animationName = "spritemap1"; ///< a state
    int frameRate = 10;                       ///< at most; a picture more than this far apart from the last one
    bool autoCaptureWhenStart = true;
    bool autoStopCaptureWhenEnd = true; ///< after the first round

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

/*
 * Plays an animation and saves what a camera sees as a series of PNG files. OnStarted prepares the
 * folder and starts the animation, OnFrame handles the key, and OnLateFrame measures the time
 * between pictures. CaptureFrame takes and writes one picture. They share isCapturing, which the
 * key, an error or the end of the animation can switch off.
 */
#include "game/debug/AnimationCapture.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/view/Display.h"
#include "engine/view/Screen.h"

#include <filesystem>

namespace rvx {

using namespace engine;

DESCRIBE(AnimationCapture)
{
    FIELDS(captureCamera, targetObject, folderName, animationName, frameRate)
    FIELDS(autoCaptureWhenStart, autoStopCaptureWhenEnd)
    RUNTIME(frameIndex, folderPath, isCapturing)
}

void AnimationCapture::OnStarted()
{
    // The timer starts full, so the first late frame that adds any time takes a picture instead of
    // waiting a whole interval.
    captureInterval = captureTimer = 1 / float(frameRate);
    folderPath = (std::filesystem::path(GetFolders().work) / folderName).string();
    if (const Outcome created = CreateFolder(folderPath); !created)
        LogError("{}", created.Message());
    targetAnimator = targetObject ? targetObject->Get<Animator>() : nullptr;
    isCapturing = autoCaptureWhenStart;
    if (targetAnimator)
        targetAnimator->Play(animationName);
}

void AnimationCapture::OnFrame()
{
    if (!Input::Get().WentDown('c'))
        return;
    LogInfo("{}", isCapturing ? "Stop capture" : "Start capture");
    // The frame number and timer stay as they are, so a continued capture doesn't overwrite
    // earlier pictures.
    isCapturing = !isCapturing;
}

void AnimationCapture::OnLateFrame()
{
    if (!isCapturing)
        return;
    captureTimer += Time::Delta();
    if (captureTimer <= captureInterval)
        return;
    // Time beyond the interval is dropped, not carried over. At 10 pictures per second and frames
    // of 0.04 s, the timer reaches 0.04, 0.08 and 0.12, so a picture is taken every 0.12 s.
    captureTimer = 0;
    CaptureFrame();
}

/// Returns what the camera sees, drawn into a texture of its own. Afterwards the camera draws to its old target again.
static Bitmap Picture(Camera& camera)
{
    const std::shared_ptr<Texture> before = camera.target;
    camera.target = Texture::Drawn(Screen::Width(), Screen::Height(), "Capture");
    camera.Render();
    // Has to be read before the old target returns, because camera.target is the only handle to
    // the new texture here.
    Bitmap picture = Display::Current()->GetRenderer().Read(*camera.target);
    camera.target = before;
    return picture;
}

void AnimationCapture::CaptureFrame()
{
    if (!captureCamera || !Display::Current()) {
        // Stopping here keeps the error from being logged again for each further picture.
        isCapturing = false;
        return LogError("{}: there is no camera, or no display, to take pictures of an animation", Name());
    }
    const std::string file = fmt::format("{}/frame_{:04}.png", folderPath, frameIndex);
    if (const Outcome written = Picture(*captureCamera).WritePng(file); !written) {
        isCapturing = false;
        return LogError("{}", written.Message());
    }
    // Counts only written pictures, so the numbers have no gaps after a failure.
    ++frameIndex;
    LogInfo("Capture frame {} at time {}", frameIndex, Time::RealNow());
    // Checked after the picture was written, so the frame in which the animation ends is still
    // saved. Without an animator, the capture runs until the key or an error stops it.
    if (targetAnimator && targetAnimator->CurrentState().time >= 1 && autoStopCaptureWhenEnd) {
        LogInfo("Animation capture complete.");
        isCapturing = false;
    }
}

} // namespace rvx

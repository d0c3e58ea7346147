// Functions of AnimationTool for the cameras and for the speed of the notes.
#include "engine/motion/TransformTweens.h"
#include "engine/view/Camera.h"
#include "game/play/camera/CameraWork.h"
#include "game/play/events/AnimationTool.h"
#include "game/play/events/HookTools.h"
#include "game/play/events/StageRoles.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/Movement.h"
#include "game/stage/MapData.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

namespace {

/// Reads a value, a duration and an ease from a text like "1.5:2:OutQuad". Missing parts get default values.
struct EasedText {
    // The caller says where the duration and the ease stand, because some texts have an extra part
    // between them. With places 1 and 2, "1.5:2:OutQuad" gives the value 1.5, the duration 2 and
    // the ease OutQuad.
    EasedText(const std::string& text, size_t durationPlace, size_t easePlace)
    {
        std::vector<std::string> parts = Split(text, ":");
        // Fills up short texts so that the places below exist. This covers indexes up to easePlace
        // only, so durationPlace must not be greater.
        parts.resize(std::max(parts.size(), easePlace + 1));
        // A value that isn't a number becomes 1, and such a duration becomes 0, so a faulty text
        // still leads to a call.
        value = ParseFloat(parts[0]).value_or(1);
        duration = ParseFloat(parts[durationPlace]).value_or(0);
        ease = ParseEase(parts[easePlace]);
    }
    float value = 1, duration = 0;
    Ease ease = Ease::Linear;
};

} // namespace

void AnimationTool::SetCameraZoom(Text text)
{
    const EasedText zoom(text, 1, 2);
    WithPlay([&](GameController& play) { play.cameraWork.SetCameraZoom(zoom.value, zoom.duration, zoom.ease); });
}

void AnimationTool::SetCameraHudZoom54(Text text)
{
    const EasedText zoom(text, 1, 2);
    WithPlay([&](GameController& play) { play.cameraWork.SetCameraHudZoom54(zoom.value, zoom.duration, zoom.ease); });
}

void AnimationTool::AddCameraHudZoom54(Text text)
{
    // The second part is skipped: "0.1:0:2:OutQuad" gives the amount 0.1 and the duration 2.
    const EasedText zoom(text, 2, 3);
    WithPlay([&](GameController& play) { play.cameraWork.AddCameraHudZoom55(zoom.value, zoom.duration, zoom.ease); });
}

void AnimationTool::AddCameraZoom55(Text text)
{
    // Unlike the functions that use EasedText, this one has no defaults: without three numbers
    // nothing is called.
    if (const auto numbers = NumbersIn<3>(text, ":"))
        WithPlay(
            [&](GameController& play) { play.cameraWork.AddCameraZoom((*numbers)[0], (*numbers)[1], (*numbers)[2]); });
}

/// Calls a function with the two numbers in the text.
template<class Part>
static void CallWithPair(Part& (*partOf)(GameController&), void (Part::*operation)(float, float),
                         const std::string& text)
{
    // The part is looked up inside the callback, since it belongs to a play that may not exist.
    // Without two numbers in the text, nothing is called.
    if (const auto numbers = NumbersIn<2>(text, ":"))
        WithPlay([&](GameController& play) { (partOf(play).*operation)((*numbers)[0], (*numbers)[1]); });
}

static CameraWork& Cameras(GameController& play) { return play.cameraWork; }
static Movement& Notes(GameController& play) { return play.movement; }
static FieldLayout& Field(GameController& play) { return play.fieldLayout; }

void AnimationTool::SetMainCamZoom46(Text text) { CallWithPair(Cameras, &CameraWork::SetMainCamZoom46, text); }
void AnimationTool::ChangeScrollSpeed(Text text) { CallWithPair(Notes, &Movement::ChangeScrollSpeed, text); }
void AnimationTool::AddScrollSpeed(Text text) { CallWithPair(Notes, &Movement::AddScrollSpeed, text); }
void AnimationTool::SetMapZoom(Text text) { CallWithPair(Field, &FieldLayout::SetMapZoom, text); }

void AnimationTool::SetMainCamZoom46(ObjectRef marker)
{
    const Ref<GameController> play = PresentPlay();
    // Both are needed: the play owns the camera, and the marker holds all the target values.
    if (!play || !marker)
        return;
    const Transform& place = marker->transform;
    // A marker with the scale (1, 5, 2) leads to the size 5 in 2 seconds. The x of the scale isn't
    // used.
    const float size = place.LocalScale().y, seconds = place.LocalScale().z;
    Move(play->mainCamera, place.LocalPosition(), seconds);
    // Brings each angle into the range from 0 up to 360: -90 becomes -90 + 360 = 270, and 370
    // becomes 10.
    auto turn = [](float degrees) { return degrees - 360 * std::floor(degrees / 360); };
    const Vec3 rotation = place.LocalRotation();
    Rotate(play->mainCamera, {turn(rotation.x), turn(rotation.y), turn(rotation.z)}, seconds);
    Change(play->mainCamera, &Camera::size, size, seconds);
}

void AnimationTool::SetCameraSpeed55(float seconds)
{
    WithPlay([&](GameController& play) { play.cameraFocusDuration = seconds; });
}
void AnimationTool::AddCameraSpeed55(float seconds)
{
    // Changes the current duration, so repeated calls add up until it is set or reset.
    WithPlay([&](GameController& play) { play.cameraFocusDuration += seconds; });
}
void AnimationTool::ResetCameraSpeed55() { SetCameraSpeed55(GameController::DEFAULT_TIME_CAM_FOCUS_ANIMATION); }

static void Shake(void (CameraWork::*shake)(std::string_view, std::string_view), const std::string& text)
{
    const std::vector<std::string> parts = Split(text, ":");
    // The first part goes to the stage and the second to the camera, each still as
    // "seconds,strength". With fewer than two parts nothing shakes, and further parts are ignored.
    if (parts.size() >= 2)
        WithPlay([&](GameController& play) { (play.cameraWork.*shake)(parts[0], parts[1]); });
}

void AnimationTool::ScreenShakePosition(Text text) { Shake(&CameraWork::ScreenShakePosition, text); }
void AnimationTool::ScreenShakeRotation(Text text) { Shake(&CameraWork::ScreenShakeRotation, text); }
void AnimationTool::ScreenShakeScale(Text text) { Shake(&CameraWork::ScreenShakeScale, text); }

void AnimationTool::FocusCharacter(int who)
{
    const Ref<GameController> play = PresentPlay();
    // The singers are members of the map data, so there is nobody to focus on before a map exists.
    if (!play || !play->mapData)
        return;
    const CharacterRole role = who == 0   ? CharacterRole::Girlfriend
                               : who == 1 ? CharacterRole::Boyfriend
                                          : CharacterRole::Opponent;
    // StageRole gives a pointer to the member of MapData that holds the singer of this role, so
    // the singer is looked up at each call and one that was replaced during the song is found too.
    play->FocusCharacter((*play->mapData).*StageRole(role).singer);
}

void AnimationTool::LockFocusCharacter()
{
    WithPlay([](GameController& play) { play.cameraWork.LockFocusCharacter(); });
}
void AnimationTool::UnlockFocusCharacter()
{
    WithPlay([](GameController& play) { play.cameraWork.UnlockFocusCharacter(); });
}

void AnimationTool::FocusSceneObject(ObjectRef object)
{
    if (object)
        WithPlay([&](GameController& play) { play.FocusObject(object); });
}

void AnimationTool::UnFocusSceneObjectIn(float seconds)
{
    WithPlay([&](GameController& play) { play.cameraWork.SetTimeCameraFocusObject(seconds); });
}

} // namespace rvx

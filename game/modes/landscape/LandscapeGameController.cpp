#include "game/modes/landscape/LandscapeGameController.h"

#include "engine/base/Log.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/play/field/TapAreaController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(LandscapeGameController)
{
    BASES(GameController)
    FIELDS(defaultBoxPos1_control1, defaultBoxPos1_control2, defaultBoxPos1_control3, defaultBoxPos1_control4)
    FIELDS(defaultBoxPos2, defaultBoxPos2_control1, defaultBoxPos2_control2, defaultBoxPos2_control3)
    FIELDS(defaultBoxPos2_control4, tapAreaControl3, tapAreaControl4, buttonLeftControl4, buttonDownControl4)
    FIELDS(buttonRightControl4, buttonUpControl4)
    RUNTIME(laneButtonHalfWidth, laneTouchHalfWidth, halfScreenWidth)
}

enum ControlMode { LaneTouch = 1, SplitLaneTouch, ScreenBands, Buttons };

static int ControlMode() { return ComingPlay::ins ? ComingPlay::ins->tapAreaControlMode : LaneTouch; }

// Lanes

void LandscapeGameController::SelectControlLayout()
{
    const int mode = ControlMode();
    const Objects* const layouts[][2] = {{&defaultBoxPos1_control1, &defaultBoxPos2_control1},
                                         {&defaultBoxPos1_control2, &defaultBoxPos2_control2},
                                         {&defaultBoxPos1_control3, &defaultBoxPos2_control3},
                                         {&defaultBoxPos1_control4, &defaultBoxPos2_control4}};
    if (mode < LaneTouch || mode > Buttons)
        return;
    for (int other = LaneTouch; other <= Buttons; ++other)
        for (const Objects* lanes : layouts[other - 1])
            for (const ObjectRef& lane : *lanes)
                lane->SetActive(other == mode); // together with its picture
    defaulBoxPos = *layouts[mode - 1][0];
    defaultBoxPos2 = *layouts[mode - 1][1];
    if (tapAreaControl3)
        tapAreaControl3->SetActive(mode == ScreenBands);
    if (tapAreaControl4)
        tapAreaControl4->SetActive(mode == Buttons);
    FindButtons();
}

const GameController::Objects& LandscapeGameController::GetDefaultBoxPos(bool, bool isOpponent)
{
    return isOpponent ? defaultBoxPos2 : defaulBoxPos;
}

/// Moves the lanes apart, because the camera shows more than the scene was designed for. If the notes rise, they start
/// at the other end of the lanes.
void LandscapeGameController::SpreadLanes()
{
    const float side = isNoteDownToUp ? -1 : 1;
    for (const Objects* lanes : {&defaulBoxPos, &defaultBoxPos2})
        for (const ObjectRef& lane : *lanes) {
            const Vec3 place = lane->transform.Position();
            lane->transform.SetPosition({place.x * GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT, place.y * side, place.z});
            lane->transform.SetLocalScale({1, side, 1});
        }
    laneTouchHalfWidth = GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT * 0.79f;
}

// Touches

int LandscapeGameController::GetLanePress(float x, bool)
{
    auto isOn = [x](float middle, float halfWidth) { return std::abs(x - middle) <= halfWidth; };
    switch (ControlMode()) {
    case Buttons: { // on a long screen, a finger can be near two buttons
        const auto button = std::ranges::min_element(buttonX, {}, [x](float middle) { return std::abs(x - middle); });
        return isOn(*button, laneButtonHalfWidth) ? int(button - buttonX.begin()) : -1;
    }
    case ScreenBands:
        for (int lane = 0; lane < LaneCount; ++lane)
            if (isOn((float(lane) - 1.5f) * halfScreenWidth / 2, halfScreenWidth / 4))
                return lane;
        return 0;
    default:
        for (size_t lane = 0; lane < defaulBoxPos.size(); ++lane)
            if (isOn(defaulBoxPos[lane]->transform.Position().x, laneTouchHalfWidth))
                return int(lane);
        return -1;
    }
}

/// Returns true if a touch at this height can hit notes: in the lower half, or anywhere if the notes rise, because
/// their targets are in the upper half.
bool LandscapeGameController::IsPressLine(float, float y)
{
    return y <= 0 || isNoteDownToUp || ControlMode() == ScreenBands;
}

/// If the lanes cover the whole screen, lets a touch hit a note even if an object of the stage is at the same place.
bool LandscapeGameController::IsTouchBlocked(const Colliders& colliders, Vec3 position)
{
    return GameController::IsTouchBlocked(colliders, position) &&
           (ControlMode() != ScreenBands || FindBoxesAtTouch(GetPressedLane(position), false, false).empty());
}

Vec3 LandscapeGameController::GetPressPoint(int lane, bool isOpponent)
{
    Vec3 point = GameController::GetPressPoint(lane, isOpponent);
    if (ControlMode() == Buttons)
        point.x = buttonX[size_t(lane & 3)];
    else if (ControlMode() == ScreenBands)
        point.x = (float(lane & 3) - 1.5f) * halfScreenWidth / 2;
    return point;
}

/// For bands and buttons, uses the position of the lane instead of the finger's, because the notes come down elsewhere.
PressedLane LandscapeGameController::GetPressedLane(Vec3 position)
{
    constexpr float Nowhere = -999;
    PressedLane pressed = GameController::GetPressedLane(position);
    if (ControlMode() >= ScreenBands)
        pressed.x = pressed.lane < 0 ? Nowhere : defaulBoxPos[size_t(pressed.lane)]->transform.Position().x;
    return pressed;
}

// Tap areas

Routine LandscapeGameController::LoadNoteTheme()
{
    SelectControlLayout();
    co_await GameController::LoadNoteTheme();
    tTapArea2->transform.SetPosition({0, tapAreaPositionY, 0});
    SpreadLanes();
    AlignTapAreas();
}

void LandscapeGameController::ChangeTapArea(ObjectRef source)
{
    GameController::ChangeTapArea(source);
    AlignTapAreas();
}

/// Moves a target to its lane, together with the objects around it.
static void MoveToLane(const SpriteRenderer& target, const Object& area, const Object& lane)
{
    Ref<Object> moved = &target.GetObject();
    while (moved->Parent() && &*moved->Parent() != &area)
        moved = moved->Parent();
    const Vec3 place = moved->transform.Position();
    moved->transform.SetPosition({lane.transform.Position().x, place.y, place.z});
}

static void AlignTapArea(const Ref<Object>& area, const GameController::Objects& lanes)
{
    const Ref<TapAreaController> controller = area ? area->Get<TapAreaController>() : nullptr;
    if (!controller)
        return LogError("TapArea missing script TapAreaController, please add it");
    for (const TapAreaController::Sprites* layer : {&controller->sNotesLayer1, &controller->sNotesLayer2})
        for (size_t i = 0; i < layer->size() && !lanes.empty(); ++i)
            if ((*layer)[i])
                MoveToLane(*(*layer)[i], *area, *lanes[i % lanes.size()]);
}

void LandscapeGameController::AlignTapAreas()
{
    AlignTapArea(tTapArea, defaulBoxPos);
    AlignTapArea(tTapArea2, defaultBoxPos2);
}

void LandscapeGameController::SetTapAreaTransparent()
{
    auto show = [](const ObjectRef& area, float alpha, bool hasLayer2) {
        const Ref<TapAreaController> controller = area ? area->Get<TapAreaController>() : nullptr;
        if (!controller)
            return;
        controller->UpdateTransparent(alpha);
        for (const Ref<SpriteRenderer>& sprite : controller->sNotesLayer2)
            sprite->visible = hasLayer2;
    };
    show(tTapArea2, 0.5f, false);
    // The targets are not in front of the stage's floor then, and would be hard to see if they were transparent.
    const bool isBeforeStage = isNoteDownToUp;
    show(tTapArea, SettingController::TapAreaTransparentEnabled && !isBeforeStage ? 155 / 255.0f : 1, true);
}

// The buttons

Ref<Object> LandscapeGameController::ButtonOf(int lane) const
{
    const ObjectRef* const buttons[] = {&buttonLeftControl4, &buttonDownControl4, &buttonUpControl4,
                                        &buttonRightControl4};
    return *buttons[lane & 3];
}

void LandscapeGameController::FindButtons()
{
    if (ControlMode() != Buttons)
        return;
    Canvas::LayoutNow();
    for (int lane = 0; lane < LaneCount; ++lane)
        if (const ObjectRef button = ButtonOf(lane)) {
            const Vec2 pixel = Canvas::ScreenPoint(*button);
            buttonX[size_t(lane)] = mainCamera->ScreenToWorld({pixel.x, pixel.y, 0}).x;
        }
}

/// Puts the buttons below the line of the notes. If the notes rise, uses the line that they would have if they fell.
void LandscapeGameController::PlaceButtonPanel()
{
    constexpr float AboveLine = 180;
    if (ControlMode() != Buttons || !tapAreaControl4)
        return;
    const Ref<Canvas> canvas = Canvas::Of(*tapAreaControl4);
    if (!canvas)
        return;
    const Vec3 line = mainCamera->WorldToScreen({0, -std::abs(tapAreaPositionY * cameraSizeRatio), 0});
    const Vec2 place = canvas->FromScreen({line.x, line.y + AboveLine * canvas->ScaleFactor()});
    const Vec3 old = tapAreaControl4->transform.Position();
    tapAreaControl4->transform.SetPosition({old.x, place.y, 0});
}

void LandscapeGameController::MoveButton(int lane, float depth)
{
    constexpr float Time = 0.1f;
    const ObjectRef button = ControlMode() == Buttons ? ButtonOf(lane) : nullptr;
    if (!button)
        return;
    KillTweens(button);
    Sequence(button).Append(MoveAnchoredY(button, depth, Time)).Append(MoveAnchoredY(button, 0, Time));
}

// Touch effects

void LandscapeGameController::PlayTouchAnim(int lane, bool)
{
    GameController::PlayTouchAnim(lane, false);
    MoveButton(lane, -0.18f);
}

void LandscapeGameController::PlayTouchAnimMiss(int lane, bool)
{
    GameController::PlayTouchAnimMiss(lane, false);
    MoveButton(lane, -30);
}

/// Shows the touch effect of a held note even if it is disabled in the settings.
void LandscapeGameController::StartLoopTouchAnim(int lane, bool)
{
    GameController::StartLoopTouchAnim(lane, false);
    if (!SettingController::IsTouchEffectRepeatingEnable)
        StartLoopTouchEffect(lane, false);
}

void LandscapeGameController::StopLoopTouchAnime(int lane, bool)
{
    GameController::StopLoopTouchAnime(lane, false);
    if (!SettingController::IsTouchEffectRepeatingEnable)
        StopLoopTouchEffect(lane, false);
}

void LandscapeGameController::StartLoopTouchEffect(int lane, bool)
{
    GameController::StartLoopTouchEffect(lane, false);
}
void LandscapeGameController::StopLoopTouchEffect(int lane, bool) { GameController::StopLoopTouchEffect(lane, false); }

Ref<TextScoreBonusEffect> LandscapeGameController::SpawnTextScoreBonusEffect(Ref<TextScoreBonusEffect> source)
{
    const Ref<TextScoreBonusEffect> effect = GameController::SpawnTextScoreBonusEffect(source);
    if (effect) {
        effect->GetTransform().SetLocalScale(scoreTextScale);
        effect->GetTransform().SetPosition(scoreTextPosition - Vec3{0, 1.5f, 0});
    }
    return effect;
}

} // namespace rvx

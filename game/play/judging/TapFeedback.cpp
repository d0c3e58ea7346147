// Animates the tap areas when notes are hit, missed or held.
#include "engine/motion/TransformTweens.h"
#include "engine/view/ImageAnimate.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/field/TapAreaController.h"

namespace rvx {

using namespace engine;

namespace {

constexpr float PressDepth = 0.18f, PressTime = 0.1f;

void GoToDepth(ImageAnimate& area, float depth)
{
    KillTweens(&area);
    MoveY(&area, depth, PressTime);
}

void Tap(ImageAnimate& area, float depth)
{
    area.isLoop = false;
    area.Play();
    KillTweens(&area);
    Sequence(&area).Append(MoveY(&area, depth, PressTime)).Append(MoveY(&area, 0, PressTime));
}
void Miss(ImageAnimate& area, float)
{
    area.isLoop = false;
    area.Play("press");
}
void Hold(ImageAnimate& area, float depth)
{
    area.isLoop = true;
    area.Play();
    GoToDepth(area, depth);
}
void LetGo(ImageAnimate& area, float)
{
    area.Stop();
    GoToDepth(area, 0);
}

/// Animates the target of a lane. Calls `withAnimator` if the tap area has its own animator, else `onPicture` for the
/// picture of the lane. Notes that rise have a second set of targets. With two players, each has one set.
void Animate(GameController& play, int lane, bool isDownToUp, void (TapAreaController::*withAnimator)(int, bool),
             void (*onPicture)(ImageAnimate&, float depth))
{
    auto animate = [&](Ref<TapAreaController> area, const GameController::TouchAnimations& pictures, bool isUpper) {
        if (area)
            ((*area).*withAnimator)(lane, isUpper);
        else if (size_t(lane) < pictures.size() && pictures[size_t(lane)])
            onPicture(*pictures[size_t(lane)], isUpper ? PressDepth : -PressDepth);
    };
    if (!isDownToUp || !play.isTwoJivlerMode)
        animate(play.tapAreaController, play.listTouchEffect, false);
    if (isDownToUp)
        animate(play.tapAreaController2, play.listNoteTargetEffect, play.DoNotesRise(true));
}

} // namespace

void GameController::PlayTouchAnim(int lane, bool isDownToUp)
{
    Animate(*this, lane, isDownToUp, &TapAreaController::PlayTouchAnim, Tap);
}

void GameController::PlayTouchAnimMiss(int lane, bool isDownToUp)
{
    Animate(*this, lane, isDownToUp, &TapAreaController::PlayMissAnim, Miss);
}

void GameController::StartLoopTouchAnim(int lane, bool isDownToUp)
{
    Animate(*this, lane, isDownToUp, &TapAreaController::StartLongTouchAnim, Hold);
    if (SettingController::IsTouchEffectRepeatingEnable)
        StartLoopTouchEffect(lane, isDownToUp);
}

void GameController::StopLoopTouchAnime(int lane, bool isDownToUp)
{
    Animate(*this, lane, isDownToUp, &TapAreaController::EndLongTouchAnim, LetGo);
    if (SettingController::IsTouchEffectRepeatingEnable)
        StopLoopTouchEffect(lane, isDownToUp);
}

} // namespace rvx

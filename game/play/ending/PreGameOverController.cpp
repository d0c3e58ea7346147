/*
 * Plays the short scene between the loss of the last health and the lose sequence. PreGameOver
 * darkens the stage and starts Play, which picks an animation by the recorded reason and waits
 * until it ends or the player presses something. The animations keep the note they show in
 * shownNote, so that Play can remove it wherever they were stopped. Each animation begins slow
 * motion itself, and Play ends it in any case before it hands control to the callback.
 */
#include "game/play/ending/PreGameOverController.h"

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/ImageAnimate.h"
#include "engine/view/Screen.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/camera/CameraWork.h"
#include "game/sound/AudioManager2.h"
#include "game/stage/MapData.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(GameOverReason, NONE, MISS_NOTE, WRONG_NOTE, OP_DAMAGE, HURT_NOTE)

DESCRIBE(PreGameOverController)
{
    FIELDS(damageText, lightOut, warning)
    RUNTIME(gameOverReason, wrongTouchedLane)
}

// Checks both references, since the loss may show either. A reference left behind would let
// CopyNote show a note that has nothing to do with the loss.
void PreGameOverController::Forget(const BoxBase& note)
{
    for (Ref<BoxBase>* target : {&missNoteTarget, &touchNoteTarget})
        if (target->Get() == &note)
            target->Reset();
}

void PreGameOverController::PreGameOver(std::function<void()> finish)
{
    // Stored before the routine starts, because Play calls it as its last step.
    onFinishPreGameOver = std::move(finish);
    AudioManager2::Instance().PlaySFX("gameOver");
    if (lightOut)
        lightOut->SetActive(true);
    if (warning)
        warning->SetActive(false);
    Start(this, Play(gameOverReason));
}

void PreGameOverController::BrightenStage()
{
    if (lightOut)
        lightOut->SetActive(false);
}

// NONE and OP_DAMAGE have no note to show, so they share the default animation.
Routine PreGameOverController::AnimationOf(GameOverReason reason)
{
    switch (reason) {
    case GameOverReason::MISS_NOTE:
        return PlayMissNoteAnimation();
    case GameOverReason::WRONG_NOTE:
        return PlayWrongNoteAnimation();
    case GameOverReason::HURT_NOTE:
        return PlayHurtNoteAnimation();
    default:
        return PlayDefaultFailAnimation();
    }
}

/// Plays the animation, then calls onFinishPreGameOver, even if the animation fails or the player skips it.
Routine PreGameOverController::Play(GameOverReason reason)
{
    constexpr double StillPlaying = 0.6; // seconds in which presses are meant for notes
    const double start = Time::RealNow();
    isHurried = false;
    const RoutineRef animation = Start(this, AnimationOf(reason));
    // A press 0.4 seconds after the start is ignored, one after 0.7 seconds ends the wait. The
    // flag is set anew at each check, so it stays true only if a press has ended the wait.
    co_await Until([this, animation, start] {
        isHurried = Time::RealNow() > start + StillPlaying && Input::Get().SomethingWentDown();
        return isHurried || animation->IsDone();
    });
    // After a press the animation is still running and would go on using the note that is
    // destroyed next.
    Stop(animation);
    // Pulse destroys its note at the end, but an animation that was stopped early doesn't get
    // there.
    Destroy(shownNote);
    // Repeated here, because a skipped animation doesn't reach its own call.
    GameController::THIS->cameraWork.FinishSlowMotion();
    if (onFinishPreGameOver)
        onFinishPreGameOver();
}

/// Returns the height at which a missed note is shown: below the targets, where it went. If it can't be seen there,
/// because the window ends or a banner covers it, it's shown on its target.
static float HeightOfMissedNote(GameController& play, bool isDownToUp)
{
    constexpr float BelowTargets = 1.5f, HalfNote = 0.6f;
    // With targets at -2, the note would be shown at -3.5. If the lowest visible height is -3, it
    // stays at -2.
    const float targets = play.GetPerfectAreaPosition(isDownToUp).y, below = targets - BelowTargets;
    const float banner = BannerArea::heightDevideWidth * float(Screen::Width());
    // The banner height is a share of the window width, so the product is in pixels. Half a note
    // is added to keep the whole note visible, not just its centre.
    const float lowest = play.mainCamera->ScreenToWorld({0, banner, 0}).y + HalfNote;
    return isDownToUp || below < lowest ? targets : below;
}

Routine PreGameOverController::PlayMissNoteAnimation()
{
    constexpr float TimeToPlace = 0.2f;
    const Ref<GameController> play = GameController::THIS;
    play->cameraWork.StartSlowMotion();
    // Copied before the waits, because Forget may clear missNoteTarget while the animation runs.
    const int lane = missNoteTarget ? missNoteTarget->lane : 0;
    if (missNoteTarget) {
        const ObjectRef copy = CopyNote(missNoteTarget, missNoteTarget->GetObject().Parent());
        MoveWorldY(copy, HeightOfMissedNote(*play, missNoteTarget->isNoteDownToUp), TimeToPlace);
        // Lasts as long as the move, so the pulse begins when the note has arrived.
        co_await Seconds(TimeToPlace);
        co_await Pulse(copy, lane);
    }
    co_await Finish(lane);
}

// A wrong press has no note that could be copied, so one is made for the touched lane.
Routine PreGameOverController::PlayWrongNoteAnimation()
{
    GameController::THIS->cameraWork.StartSlowMotion();
    const ObjectRef note = MakeNote(wrongTouchedLane);
    co_await Pulse(note, wrongTouchedLane);
    co_await Finish(wrongTouchedLane);
}

Routine PreGameOverController::PlayHurtNoteAnimation()
{
    GameController::THIS->cameraWork.StartSlowMotion();
    const int lane = touchNoteTarget ? touchNoteTarget->lane : 0;
    if (touchNoteTarget) {
        // Unlike a missed note, this one stays where it was touched, and its copy hangs on the
        // game's object instead of the note's parent.
        const ObjectRef copy = CopyNote(touchNoteTarget, &GameController::THIS->GetObject());
        co_await Pulse(copy, lane);
    }
    co_await Finish(lane);
}

Routine PreGameOverController::PlayDefaultFailAnimation()
{
    GameController::THIS->cameraWork.StartSlowMotion();
    // No lane is to blame, so the singer misses in a random one.
    ShowFault(SharedRandom().Int(0, GameController::LaneCount));
    co_await Seconds(1);
    GameController::THIS->cameraWork.FinishSlowMotion();
    co_await Seconds(0.5f);
}

/// Draws the note in front of the stage, and shows its icon again.
static void BringToFore(Object& note)
{
    constexpr int InFront = 100;
    // Adding the same amount to each part keeps their order: 5 and 6 become 105 and 106.
    for (const Ref<SpriteRenderer>& part : note.AllInChildren<SpriteRenderer>(true))
        part->sortingOrder += InFront;
    if (Ref<BoxBase> box = note.Get<BoxBase>(); box && box->icon)
        box->icon->visible = true;
}

PreGameOverController::ObjectRef PreGameOverController::CopyNote(Ref<BoxBase> note, ObjectRef parent)
{
    const ObjectRef copy = Instantiate(ObjectRef(&note->GetObject()), parent);
    // Set explicitly, because the copy may have a different parent than the original.
    copy->transform.SetPosition(note->GetTransform().Position());
    copy->SetActive(true);
    BringToFore(*copy);
    return shownNote = copy;
}

PreGameOverController::ObjectRef PreGameOverController::MakeNote(int lane)
{
    const Ref<GameController> play = GameController::THIS;
    const Ref<BoxBase> note = Instantiate(play->boxSquarePrefab, &play->GetObject())->Get<BoxBase>();
    note->SetInfo(play);
    note->GetObject().SetParent(&play->GetObject(), false);
    note->initBox(0, lane, 0, false, true, "", -1, 0, {}, 0, 0);
    note->setScaleBox(GameConfig::NOTE_SCALE_RATIO);
    const GameController::TouchAnimations& effects = play->GetListTouchEffect();
    // The cast turns a negative lane into a huge number, so this one comparison rejects -1 as well
    // as lanes past the end. The note then keeps the icon it has.
    if (size_t(lane) < effects.size() && effects[size_t(lane)] && !effects[size_t(lane)]->spriteList.empty())
        note->icon->SetSprite(effects[size_t(lane)]->spriteList.front());
    const GameController::Objects& lanes = play->GetDefaultBoxPos(false, false);
    const float x = size_t(lane) < lanes.size() ? lanes[size_t(lane)]->transform.Position().x : 0;
    note->GetTransform().SetPosition({x, play->GetPerfectAreaPosition(play->isNoteDownToUp).y, 0});
    note->GetObject().SetActive(true);
    BringToFore(note->GetObject());
    return shownNote = &note->GetObject();
}

void PreGameOverController::ShowFault(int lane)
{
    AudioManager2::Instance().PlaySFX("missnote1", "", 0.1f);
    if (const Ref<Character> singer = GameController::THIS->mapData->myPlayer)
        singer->MissNote(lane);
}

// Takes 0.8 seconds: two beats of 0.3 seconds, then a burst of 0.2 seconds, after which the note
// is gone.
Routine PreGameOverController::Pulse(ObjectRef note, int lane)
{
    constexpr int Beats = 2; // enough to see it, but the player shouldn't wait long
    constexpr float HalfBeat = 0.15f, Burst = 0.2f;
    ShowFault(lane);
    const Vec3 rest = note->transform.LocalScale();
    Sequence(note).Append(Scale(note, rest * 1.3f, HalfBeat)).Append(Scale(note, rest, HalfBeat)).Loops(Beats);
    // 2 * 0.15 * 2 = 0.6 seconds, the length of the sequence. The burst changes the same scale, so
    // it must not start earlier.
    co_await Seconds(2 * HalfBeat * Beats);
    Scale(note, rest * 3, Burst);
    co_await Seconds(Burst);
    Destroy(note);
}

// Shows the miss again after the pulse. If there was no note to pulse, this is the only time.
Routine PreGameOverController::Finish(int lane)
{
    ShowFault(lane);
    GameController::THIS->cameraWork.FinishSlowMotion();
    co_await Seconds(0.25f);
}

} // namespace rvx

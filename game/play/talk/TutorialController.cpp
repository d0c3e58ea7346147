#include "game/play/talk/TutorialController.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/GameConfig.h"
#include "game/play/GameStatic.h"
#include "game/play/field/Spawning.h"
#include "game/play/hud/GameUI.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/talk/Dialog.h"
#include "game/ui/OwnedCall.h"

#include <algorithm>
#include <cmath>

namespace rvx {

using namespace engine;

DESCRIBE(TutorialController) { RUNTIME(opponentNoteHintShown, longNoteHintShown, wrongTapHintShown) }

static Ref<GameController> Play() { return GameStatic::ins ? GameStatic::ins->gameController : nullptr; }

void TutorialController::OnStarted()
{
    const Ref<GameController> play = Play();
    play->onTouchBox.Add(this, [this](NoteRef note) { OnTouchBox(note); });
    play->onMissOrWrongTapBox.Add(this, [this](NoteRef) { OnMissOrWrongTap(); });
    play->spawning.hidesOpponents = true; // first the own notes
}

void TutorialController::OnFrame()
{
    const Ref<GameController> play = Play();
    if (play)
        PlaceMarkers(*play);
    if (!play || play->isPreparing() || play->State() == GameState::PAUSE || play->State() == GameState::PAUSE_TUTORIAL)
        return;
    for (const Ref<Object>& note : play->boxSquarePool.InUseList())
        LookAtShortNote(*play, note->Get<BoxBase>());
    for (const Ref<Object>& note : play->boxSquareLongPool.InUseList())
        LookAtLongNote(*play, note->Get<BoxBase>());
}

/// The player's notes wait just before they are lost: the music goes on for who is a little late.
void TutorialController::LookAtShortNote(GameController& play, NoteRef note)
{
    constexpr int OverTheBox = 20200;
    if (!note->isTouched && !note->isOpponent && play.IsBoxOverLine(note, GameConfig::OFFSET_BOX_TOUCHED * 0.5f)) {
        WaitFor(play, note);
        return ShowOnLine(note);
    }
    if (opponentNoteHintShown || !note->isOpponent || !note->isShowNote || !play.IsBoxTouchLine(note))
        return;
    opponentNoteHintShown = true;
    play.PauseTutorial();
    Mark("tutorial-warning", note->GetTransform().Position().x);
    const int order = std::exchange(note->icon->sortingOrder, OverTheBox);
    Explain("tutorial-opponent-note", [note, order] {
        if (note)
            note->icon->sortingOrder = order;
    });
}

/// The first one is explained before it arrives, goes on to the line, and waits there.
void TutorialController::LookAtLongNote(GameController& play, NoteRef note)
{
    if (note->isTouched || note->isOpponent)
        return;
    if (note == explainedNote && play.IsBoxOverLine(note, 0))
        return WaitFor(play, note);
    if (longNoteHintShown || !play.IsBoxTouchLine(note))
        return;
    // Who doesn't wait for the end of the talk can hold it at once: slow songs hear touches less far from the line.
    if (!play.IsTouchNearBox({note->lane, note->boxPosition.x}, note, true, false))
        return;
    longNoteHintShown = true;
    explainedNote = note;
    play.PauseTutorial();
    Explain("tutorial-long-note");
}

void TutorialController::WaitFor(GameController& play, NoteRef note)
{
    play.PauseTutorial();
    const float x = note->GetTransform().Position().x;
    Mark("tutorial-hand", x);
    Transform& hand = hintMarkers.back()->transform;
    if (x > 0) // it comes from the middle
        hand.SetLocalScale(hand.LocalScale() * Vec3{-1, 1, 1});
}

void TutorialController::OnTouchBox(NoteRef note)
{
    if (note == explainedNote)
        explainedNote.Reset();
    const Ref<GameController> play = Play();
    if (!play || !play->canTouchedNote)
        return;
    if (!note->isOpponent)
        play->spawning.hidesOpponents = false; // also for those in time, for whom no note has to wait
    if (play->State() == GameState::PAUSE_TUTORIAL)
        GoOn();
}

void TutorialController::OnMissOrWrongTap()
{
    const Ref<GameController> play = Play();
    if (!play || !play->isPlaying() || !play->canTouchedNote || wrongTapHintShown)
        return;
    wrongTapHintShown = true;
    play->PauseTutorial();
    Mark("tutorial-warning", 0);
    Explain("tutorial-wrong-tap");
}

// Hints

void TutorialController::Mark(std::string_view marker, float x)
{
    const Ref<Object> mark = Instantiate(Resources::Template(marker));
    mark->transform.SetPosition({x, 0, 0});
    hintMarkers.push_back(mark);
    PlaceMarkers(*Play());
}

/// Settings and the window's shape can move the line while they wait.
void TutorialController::PlaceMarkers(const GameController& play)
{
    const float size = std::min(1.0f, play.cameraSizeRatio); // a broad screen has less room below
    for (const Ref<Object>& mark : hintMarkers) {
        mark->transform.SetPosition({mark->transform.Position().x, play.tTapArea->transform.Position().y, 0});
        mark->transform.SetLocalScale({std::copysign(size, mark->transform.LocalScale().x), size, 1});
    }
}

/// Where it is to be pressed the next time.
void TutorialController::ShowOnLine(NoteRef note)
{
    constexpr float WayBack = 0.25f; // seconds
    liftedNotes.push_back(note);
    MoveWorldY(note->icon, Play()->GetPerfectAreaPosition(note->isNoteDownToUp).y, WayBack);
}

/// It lies where Juno's words are.
static void ShowWayOut(bool isShown)
{
    if (const Ref<GameController> play = Play(); play && play->gameUI && play->gameUI->gButtonSkipTutorial)
        play->gameUI->gButtonSkipTutorial->SetActive(isShown);
}

void TutorialController::Explain(std::string_view box, std::function<void()> after)
{
    ShowWayOut(false);
    const OwnedCall goOn(this, [this, after] {
        GoOn();
        ShowWayOut(Play() && Play()->isPlaying());
        if (after)
            after();
    });
    Instantiate(Resources::Template(box))->Get<Dialog>()->Load("", goOn);
}

void TutorialController::GoOn()
{
    if (const Ref<GameController> play = Play())
        play->ResumeTutorial();
    for (const Ref<Object>& mark : std::exchange(hintMarkers, {}))
        if (mark)
            Destroy(mark);
    for (const NoteRef& note : std::exchange(liftedNotes, {})) {
        KillTweens(note->icon);
        note->icon->GetTransform().SetLocalPosition({});
    }
}

} // namespace rvx

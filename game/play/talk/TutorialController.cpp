#include "game/play/talk/TutorialController.h"

#include "engine/input/Input.h"
#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Label.h"
#include "game/core/SetShown.h"
#include "game/data/GameConfig.h"
#include "game/play/GameStatic.h"
#include "game/play/field/Spawning.h"
#include "game/play/flow/Pausing.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/KeyLetters.h"
#include "game/play/judging/LaneKeys.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/talk/Dialog.h"
#include "game/ui/OwnedCall.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(TutorialController) { RUNTIME(opponentNoteHintShown, longNoteHintShown, wrongTapHintShown) }

static Ref<GameController> Play() { return GameStatic::ins ? GameStatic::ins->gameController : nullptr; }

void TutorialController::OnStarted()
{
    const Ref<GameController> play = Play();
    play->onTouchBox.Add(this, [this](NoteRef note) { OnTouchBox(note); });
    play->onMissOrWrongTapBox.Add(this, [this](NoteRef) { OnMissOrWrongTap(); });
    play->pausing.findPlaceToWait = [this, play](const BoxBase& note) { return PlaceToWait(*play, note); };
    play->pausing.onWait.Add(this, [this](NoteRef note) { OnWait(note); });
    play->spawning.hidesOpponents = true; // until the player has hit a note
}

/// Short notes of the player wait just before they would be missed, so that the music continues for players who are
/// only a little late. The first long note stops early for its explanation, and then waits on the tap area.
float TutorialController::PlaceToWait(const GameController& play, const BoxBase& note) const
{
    // At this distance, a player who doesn't wait for the end of the explanation can already press the note. In slow
    // songs, touches only count closer to the tap area.
    const float reach = 0.95f * GameConfig::OFFSET_BOX_TOUCHED * std::min(1.0f, play.GetTouchAreaScale());
    if (note.isOpponent)
        return opponentNoteHintShown || !note.isShowNote || note.IsLongNote() ? Pausing::Nowhere : -reach;
    if (!note.IsLongNote())
        return GameConfig::OFFSET_BOX_TOUCHED * 0.5f;
    return !longNoteHintShown ? -reach : &note == explainedNote.Get() ? 0 : Pausing::Nowhere;
}

void TutorialController::OnWait(NoteRef note)
{
    if (note->isOpponent)
        return ExplainOpponent(note);
    if (note->IsLongNote() && !std::exchange(longNoteHintShown, true)) {
        explainedNote = note;
        return Explain("tutorial-long-note");
    }
    PointAt(note);
    if (!note->IsLongNote())
        ShowOnLine(note);
}

void TutorialController::ExplainOpponent(NoteRef note)
{
    constexpr int OverTheBox = 20200;
    opponentNoteHintShown = true;
    Mark("tutorial-warning", note->GetTransform().Position().x);
    const int order = std::exchange(note->icon->sortingOrder, OverTheBox);
    Explain("tutorial-opponent-note", [note, order] {
        if (note)
            note->icon->sortingOrder = order;
    });
}

void TutorialController::PointAt(NoteRef note)
{
    const float x = note->GetTransform().Position().x;
    Mark("tutorial-hand", x);
    Object& mark = *hintMarkers.back();
    if (x > 0) // the hand points from the middle of the screen
        mark.Find("Hand")->transform.SetLocalScale({-1, 1, 1});
    const Ref<Label> letter = mark.GetInChildren<Label>(true);
    const Ref<LaneKeys> keys = FindFirst<LaneKeys>();
    letter->SetText(keys ? LetterOn(keys->keys[size_t(note->lane)], *letter) : "");
}

void TutorialController::OnTouchBox(NoteRef note)
{
    if (note == explainedNote)
        explainedNote.Reset();
    const Ref<GameController> play = Play();
    if (!play || play->IsPaused())
        return;
    if (!note->isOpponent)
        play->spawning.hidesOpponents = false; // also if the player hits in time, so that no note has to wait
    if (play->State() == GameState::PAUSE_TUTORIAL)
        explanation ? explanation->End() : GoOn();
}

void TutorialController::OnMissOrWrongTap()
{
    const Ref<GameController> play = Play();
    if (!play || !play->isPlaying() || wrongTapHintShown)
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
    PlaceMarkers();
}

/// Keeps the hints at the tap area, which can be moved by settings and by the shape of the window.
void TutorialController::PlaceMarkers()
{
    const Ref<GameController> play = Play();
    if (!play || hintMarkers.empty())
        return;
    const bool usesFingers = Input::Get().UsesFingers();
    const float size = std::min(1.0f, play->cameraSizeRatio); // a broad screen has less room below the tap area
    for (const Ref<Object>& mark : hintMarkers) {
        mark->transform.SetPosition({mark->transform.Position().x, play->tTapArea->transform.Position().y, 0});
        mark->transform.SetLocalScale({size, size, 1});
        SetShown(mark->Find("Hand"), usesFingers);
        SetShown(mark->Find("Key"), !usesFingers);
    }
}

/// Moves the picture of the note back to the tap area, to show where to press it.
void TutorialController::ShowOnLine(NoteRef note)
{
    constexpr float WayBack = 0.25f; // seconds
    liftedNotes.push_back(note);
    MoveWorldY(note->icon, Play()->GetPerfectAreaPosition(note->isNoteDownToUp).y, WayBack);
}

/// Hides what lies where the explanation is shown: the button that skips the lesson, and the shade of the health bar.
static void MakeRoomForWords(bool isTalking)
{
    const Ref<GameController> play = Play();
    if (!play)
        return;
    if (play->gameUI)
        SetShown(play->gameUI->gButtonSkipTutorial, !isTalking && play->isPlaying());
    if (play->healthBar)
        SetShown(play->healthBar->shade, !isTalking);
}

void TutorialController::Explain(std::string_view box, std::function<void()> after)
{
    MakeRoomForWords(true);
    const OwnedCall goOn(this, [this, after] {
        explanation.Reset();
        GoOn();
        MakeRoomForWords(false);
        if (after)
            after();
    });
    explanation = Instantiate(Resources::Template(box))->Get<Dialog>();
    explanation->Load("", goOn);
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

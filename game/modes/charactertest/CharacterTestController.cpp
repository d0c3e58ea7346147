#include "game/modes/charactertest/CharacterTestController.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "game/data/GameConfig.h"
#include "game/play/ending/SongEnd.h"
#include "game/play/field/Movement.h"
#include "game/play/flow/Pausing.h"
#include "game/play/judging/PastNotePositions.h"
#include "game/play/judging/Touching.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/NotesInPlay.h"
#include "game/ui/dialogs/ToastManager.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterTestController) { BASES(GameController) }

/// Lets the player's notes wait until they are hit. Notes with a tag don't wait, because they belong to the stage.
CharacterTestController::CharacterTestController()
{
    pausing.findPlaceToWait = [this](const BoxBase& note) {
        const bool waits = !GameConfig::AUTO_PLAY && note.noteTag.empty() && !note.isOpponent;
        return waits ? waitBelowLine : Pausing::Nowhere;
    };
}

void CharacterTestController::HandleTouch()
{
    for (const Touch& touch : Input::Get().Touches())
        if (touch.phase == TouchPhase::Began)
            Press(touch);
        else
            Hold(touch);
    if (GameConfig::AUTO_PLAY)
        ResumeTutorial();
}

/// Returns the player's next note that still has to be hit, or null.
GameController::NoteRef CharacterTestController::NextNote()
{
    NoteRef next;
    AnyNote(*this, [&next](BoxBase& note) {
        if (!note.isOpponent && !note.isTouched && note.IsMustTouch() && (!next || note.boxID < next->boxID))
            next = &note;
        return false;
    });
    return next;
}

void CharacterTestController::Press(const Touch& touch)
{
    if (PointerOverUi(touch.finger) || touching.IsBlocked(touch, touching.preventTouchDownColliders))
        return;
    const PressedLane pressed = touching.LaneOf(touch);
    const NoteRef note = NextNote();
    if (!note)
        return MissPressButton(pressed.lane, false);
    if (!pressed.isInField)
        return;
    const int badBefore = badCount;
    {
        const PastNotePositions past(*this, touching.WaySince(touch.time));
        touching.HandleDueEvents(); // in a long frame, the note may have begun to wait before the press
        PressBox(note);
    }
    if (!note->isTouched)
        return;
    ShowHintAfterEarlyPresses(badCount > badBefore);
    note->touchIndex = touch.finger;
    BringToLine(*note);
}

/// Shows a hint after several early presses in a row. Only early presses can be bad here, because the notes wait.
void CharacterTestController::ShowHintAfterEarlyPresses(bool isEarly)
{
    constexpr int Hurry = 4; // presses in a row
    earlyPresses = isEarly ? earlyPresses + 1 : 0;
    if (earlyPresses == Hurry)
        TellPlayer("Take your time: the song waits for you!");
}

/// Holds a long note while the finger that has hit it is down, even if the finger moves away.
void CharacterTestController::Hold(const Touch& touch)
{
    const bool isLifted = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
    const PastNotePositions past(*this, isLifted ? touching.WaySince(touch.time) : 0);
    AnyNote(*this, [&](BoxBase& note) {
        if (note.touchIndex != touch.finger || !note.IsBeingHeld())
            return false;
        HoldBox(&note);
        if (isLifted)
            ReleaseBox(&note);
        return false;
    });
}

void CharacterTestController::BringToLine(const BoxBase& note)
{
    if (note.noteStartTime - GetSongPosition() <= earlyPress)
        return;
    timeUntilMusicStart = 0; // the notes may be moving already, although the song hasn't started
    musicController->SetTimePlayMusic(note.noteStartTime);
    movement.UpdateSpawnHorizon();
    MoveNoteContainer();
}

/// The singer doesn't multiply the coins here.
int CharacterTestController::GetSongCoinBonus(PlayResult result)
{
    return result == PlayResult::WIN ? songEnd.CoinsOfSong() : 0;
}

int CharacterTestController::GetDefaultCoinBonus(Difficulty)
{
    return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST;
}

} // namespace rvx

/// The first lesson. Watches the play of the tutorial's song, and pauses it when there is something to learn: a note
/// that the player is about to miss waits until it is hit, and everything else is explained once. The hints depend on
/// what the player does, not on time. While a hint waits, a press is judged as perfect.
#pragma once

#include "game/play/GameController.h"

#include <functional>

namespace rvx {

class Dialog;

class TutorialController : public engine::Component {
public:
    void Describe(engine::Describer&);

    void OnStarted() override;
    void OnFrame() override { PlaceMarkers(); }

private:
    using NoteRef = GameController::NoteRef;

    float PlaceToWait(const GameController& play, const BoxBase& note) const;
    void OnWait(NoteRef note);
    void ExplainOpponent(NoteRef note);
    void PointAt(NoteRef note);
    void OnTouchBox(NoteRef note);
    void OnMissOrWrongTap();

    void Mark(std::string_view marker, float x);
    void PlaceMarkers();
    void ShowOnLine(NoteRef note);
    void Explain(std::string_view box, std::function<void()> after = {});
    void GoOn();

    std::vector<GameController::ObjectRef> hintMarkers; ///< hints of the current pause
    /// Notes whose pictures are on the tap area, while the notes themselves have already passed it.
    std::vector<NoteRef> liftedNotes;
    engine::Ref<Dialog> explanation; ///< the open one; closed when the song continues
    NoteRef explainedNote;           ///< the first long note, until the player holds it
    bool opponentNoteHintShown = false, longNoteHintShown = false, wrongTapHintShown = false;
};

} // namespace rvx

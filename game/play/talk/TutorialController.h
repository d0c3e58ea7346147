/// The first lesson. It watches the play of the tutorial's song and holds it when there is something to learn: a note
/// waits until it is hit, and everything else is explained once. Neither timers nor a script: who plays well is left
/// alone. A press is judged as perfect while a hint waits.
#pragma once

#include "game/play/GameController.h"

#include <functional>

namespace rvx {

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

    std::vector<GameController::ObjectRef> hintMarkers; ///< of the present pause
    std::vector<NoteRef> liftedNotes;                   ///< their pictures lie on the line, they themselves behind it
    NoteRef explainedNote;                              ///< a long one, until it is held
    bool opponentNoteHintShown = false, longNoteHintShown = false, wrongTapHintShown = false;
};

} // namespace rvx

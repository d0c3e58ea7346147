/// The first lesson. It watches the play of the tutorial's song and holds it when there is something to learn: a note
/// waits until it is hit, and everything else is explained once. Neither timers nor a script: who plays well is left
/// alone.
#pragma once

#include "game/play/GameController.h"

#include <functional>

namespace rvx {

class TutorialController : public engine::Component {
public:
    void Describe(engine::Describer&);

    void OnStarted() override;
    void OnFrame() override;

private:
    using NoteRef = GameController::NoteRef;

    void LookAtShortNote(GameController& play, NoteRef note);
    void LookAtLongNote(GameController& play, NoteRef note);
    void OnTouchBox();
    void OnMissOrWrongTap();

    void Mark(std::string_view marker, float x);
    void PointAtLineOf(NoteRef note);
    void Explain(std::string_view box, std::function<void()> after = {});
    void GoOn();

    GameController::ObjectRef keyLetters;
    std::vector<GameController::ObjectRef> hintMarkers; ///< of the present pause
    bool opponentNoteHintShown = false, longNoteHintShown = false, wrongTapHintShown = false;
};

} // namespace rvx

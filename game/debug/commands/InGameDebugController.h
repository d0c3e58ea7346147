/// Handles the testers' buttons in a play. Most of them call the running play, and do nothing if there is none.
#pragma once

#include "engine/ui/InputField.h"

namespace rvx {

class GameController;

class InGameDebugController : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::InputField> inputFieldNextGameIndex;

    void DebugSwapCharacter();
    void DebugFreePlayGame();
    void DebugLandscapeGame();
    void DebugNoteUpGame();
    void DebugShootingGame();
    void DebugTwoJivlerGame();
    void DebugNextGame(); ///< plays the song with the typed index in the list; also works without a play
    void DebugSkipTime(int seconds);
    void DebugSkipToNextEvent();
    void DebugGameOver();
    void DebugEndGame();
    void DebugChangeCharacter();

private:
    static void Tell(void (GameController::*what)());
};

} // namespace rvx

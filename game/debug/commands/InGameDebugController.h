/// Behind the testers' buttons of a play: each hands on to the running play, and does nothing without one.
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
    void DebugNextGame(); ///< the song whose place in the list was typed; works without a play, too
    void DebugSkipTime(int seconds);
    void DebugSkipToNextEvent();
    void DebugGameOver();
    void DebugEndGame();
    void DebugChangeCharacter();

private:
    static void Tell(void (GameController::*what)());
};

} // namespace rvx

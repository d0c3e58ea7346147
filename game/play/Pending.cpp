/// Harmless answers for what isn't built yet. Whoever defines an operation removes it here; the file goes when it is
/// empty.
#include "game/play/GameController.h"

namespace rvx {

using namespace engine;

// Spawning.cpp
void GameController::DisableTouchAndMissNoteEvents() {}

// Seeking.cpp
void GameController::DebugSkipToNextEvent() {}

// Leaving.cpp
void GameController::DebugNextGame(int) {}

} // namespace rvx

/*
 * Describes the three test classes to the engine by their base classes.
 */
#include "tests/game/play/hud/HudTest.h"

#include "game/play/music/MusicController.h"

DESCRIBE(test::HudPlay) { BASES(GameController) }
DESCRIBE(test::HudMusic) { BASES(MusicController) }
DESCRIBE(test::LoadedMusic) { BASES(MusicPlayer) }

/// Draws a play as the game shows it, built directly from the art, so that drawing can be measured without the game.
#pragma once

#include "engine/graphics/DrawList.h"

/// Adds the stage, the singers and the notes in world units. The view is ten units high, and 0 0 is its middle. The
/// notes and singers move with `seconds`.
void AddPlay(engine::DrawList& list, float seconds);
/// Adds the health bar, the pause button and the score in pixels of the screen.
void AddDisplay(engine::DrawList& list, engine::Vec2 screen, float seconds);

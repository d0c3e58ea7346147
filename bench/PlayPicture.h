/// A whole play as the game shows it, put together from the art's own tables: for measuring and for looking at.
#pragma once

#include "engine/graphics/DrawList.h"

/// In world units, the middle of the view at 0 0, ten units high. Things move with the time.
void AddPlay(engine::DrawList& list, float seconds);
/// In pixels of the screen.
void AddDisplay(engine::DrawList& list, engine::Vec2 screen, float seconds);

/// Opens a long list where it matters: `SnapToChild(*view, *chosenRow)`.
#pragma once

#include "engine/ui/ScrollView.h"

namespace rvx {

/// The child then lies where the view begins, as far as the ends of the content allow.
void SnapToChild(engine::ScrollView& view, const engine::Object& child);

} // namespace rvx

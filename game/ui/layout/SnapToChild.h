/// Scrolls a long list to an important row: `SnapToChild(*view, *chosenRow)`.
#pragma once

#include "engine/ui/ScrollView.h"

namespace rvx {

/// Scrolls so that the child lies at the beginning of the view, as far as the ends of the content allow.
void SnapToChild(engine::ScrollView& view, const engine::Object& child);

} // namespace rvx

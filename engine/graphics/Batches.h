/// Splits a sorted list into draw calls. The software rasteriser pays for each step at each pixel: large pictures get a
/// call that takes no more steps than they need, all others share one that takes every step. For this folder only.
#pragma once

#include "engine/graphics/DrawList.h"

namespace engine {

struct Steps {
    bool blending = true, tint = true;
    bool mipmaps = true; ///< for pages of the atlas; textures know it themselves
    bool operator==(const Steps&) const = default;
};

struct Batch {
    uint16_t state = 0;
    Steps steps;
    size_t quadCount = 0;
};

/// `pageSide`: texels along a side of the atlas pages.
void SplitIntoBatches(const DrawList& list, const Affine& toPixels, int pageSide, std::vector<Batch>& batches);

} // namespace engine

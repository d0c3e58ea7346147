/// Splits a sorted list into draw calls. The software rasteriser repeats each step (blending, tint, mipmaps) for each
/// pixel. Large pictures therefore get draw calls with only the steps that they need. All others share draw calls with
/// every step. Only for use in this folder.
#pragma once

#include "engine/graphics/DrawList.h"

namespace engine {

struct Steps {
    bool blending = true, tint = true;
    bool mipmaps = true; ///< for atlas pages; textures have a setting of their own
    bool operator==(const Steps&) const = default;
};

struct Batch {
    uint16_t state = 0;
    Steps steps;
    size_t quadCount = 0;
};

/// `pageSide` is the width of an atlas page in texels.
void SplitIntoBatches(const DrawList& list, const Affine& toPixels, int pageSide, std::vector<Batch>& batches);

} // namespace engine

#include "engine/graphics/Batches.h"

#include "engine/graphics/PageStore.h"

#include <algorithm>

namespace engine {

namespace {

/// The area in pixels from which a picture may get a draw call of its own.
constexpr float LargePicture = 10000;

/// Up to this number of texels for each pixel, the four texels that smooth filtering reads are enough. Above it,
/// mipmaps are needed.
constexpr float MostTexelsToAPixel = 2;

Steps StepsFor(const DrawList::Quad& quad, const DrawList::State& state, bool opaque, const Affine& toPixels,
               int pageSide)
{
    const auto& [corner, right, opposite, up] = quad.corner;
    const float width = std::abs(toPixels.a * (right.x - corner.x)), height = std::abs(toPixels.d * (up.y - corner.y));
    const bool isUpright = right.y == corner.y && up.x == corner.x && toPixels.b == 0 && toPixels.c == 0;
    const bool isPicture = state.texture || state.page < FirstGlyphPage;
    if (!isUpright || !isPicture || width * height < LargePicture)
        return {};
    const float texels =
        float(pageSide) * std::max(std::abs(right.u - corner.u) / width, std::abs(up.v - corner.v) / height);
    return {.blending = !opaque,
            .tint = std::ranges::any_of(quad.corner, [](const auto& each) { return each.color != 0xffffffff; }),
            .mipmaps = texels > MostTexelsToAPixel};
}

} // namespace

void SplitIntoBatches(const DrawList& list, const Affine& toPixels, int pageSide, std::vector<Batch>& batches)
{
    batches.clear();
    for (uint32_t number : list.Order()) {
        const DrawList::Run& run = list.Runs()[number];
        const DrawList::State& state = list.States()[run.state];
        for (uint32_t i = 0; i < run.quadCount; ++i) {
            const Steps steps = StepsFor(list.Quads()[run.firstQuad + i], state, run.opaque, toPixels, pageSide);
            if (batches.empty() || batches.back().state != run.state || batches.back().steps != steps)
                batches.push_back({run.state, steps});
            ++batches.back().quadCount;
        }
    }
}

} // namespace engine

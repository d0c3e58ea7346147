/*
 * Scales by drawing: RenderScaled stretches a texture over a render target of the wanted size and
 * reads the pixels back, so it needs a current display. ScaleInPlace and ScaledCopy build on it
 * and take an empty bitmap as failure. CropOrPad copies pixel by pixel and needs no display.
 */
#include "game/core/TextureScaler.h"

#include "engine/base/Log.h"
#include "engine/view/Display.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// Returns an empty bitmap if scaling isn't possible.
static Bitmap RenderScaled(const Texture& texture, int width, int height, TextureFilter filter)
{
    constexpr int LongestSide = 8192;
    Display* display = Display::Current();
    if (!display || width < 1 || height < 1 || std::max(width, height) > LongestSide) {
        LogError("texture {}: can't be scaled to {} x {}", texture.Name(), width, height);
        return {};
    }
    // The filter is set on a copy, because the source is const here and must stay as it is if the
    // scaling fails.
    const auto copy = std::make_shared<Texture>(texture.Pixels(), texture.Name());
    copy->filter = filter;
    DrawList list;
    const Rect whole{0, 0, float(width), float(height)};
    list.AddStretched({}, *MakeSprite(copy), {}, whole);
    View view = View::Pixels(whole.width, whole.height);
    // Transparent, so that see-through parts of the texture don't pick up a background color.
    view.clear = Color{0, 0, 0, 0};
    view.target = Texture::Drawn(width, height, texture.Name());
    display->GetRenderer().Draw(view, list);
    return display->GetRenderer().Read(*view.target);
}

bool TextureScaler::ScaleInPlace(Texture& texture, int width, int height, TextureFilter filter)
{
    Bitmap scaled = RenderScaled(texture, width, height, filter);
    if (scaled.Empty())
        return false;
    texture.filter = filter;
    texture.Set(std::move(scaled));
    return true;
}

std::shared_ptr<Texture> TextureScaler::ScaledCopy(std::shared_ptr<Texture> source, int width, int height,
                                                   TextureFilter filter)
{
    Bitmap scaled = RenderScaled(*source, width, height, filter);
    if (scaled.Empty())
        return nullptr;
    // Reached only after success, so a failed call leaves the filter of the source alone.
    source->filter = filter;
    source->Change();
    auto copy = std::make_shared<Texture>(std::move(scaled), source->Name());
    copy->mipmaps = true;
    return copy;
}

std::shared_ptr<Texture> TextureScaler::CropOrPad(const Texture& source, int width, int height)
{
    Bitmap result(std::max(width, 0), std::max(height, 0));
    // With a 4 x 4 source and a wanted size of 6 x 2, this copies 4 columns of 2 rows. A negative
    // size became 0 above, so nothing is copied.
    for (int y = 0; y < std::min(height, source.Height()); ++y)
        for (int x = 0; x < std::min(width, source.Width()); ++x)
            result.At(x, y) = source.Pixels().At(x, y);
    return std::make_shared<Texture>(std::move(result), source.Name());
}

} // namespace rvx

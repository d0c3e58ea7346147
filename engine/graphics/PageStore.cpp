#include "engine/graphics/PageStore.h"

#include "engine/graphics/Atlas.h"
#include "engine/graphics/Gl.h"
#include "engine/text/GlyphPages.h"

#include <algorithm>

namespace engine {

namespace {

constexpr int WhiteStrip = 8; ///< texels above and beside the pages, white on the first layer
constexpr int Mips = 3;
constexpr size_t SpareLayers = 2;      ///< the interface follows the scene, with other pages
constexpr unsigned UnusedFrames = 300; ///< after which a page gives its layer away

/// At level 0 the art is made for windows of this size.
constexpr float FinestWidth = 1440, FinestHeight = 2560;

int LevelFor(int width, int height)
{
    const float share = std::max(float(width) / FinestWidth, float(height) / FinestHeight);
    return share > 0.55f ? 0 : 1; // a coarser page would not hold the glyphs
}

/// Each texel the mean of four finer ones; `fine` has an even number of rows.
std::vector<uint8_t> Halved(const std::vector<uint8_t>& fine, size_t side)
{
    std::vector<uint8_t> coarse(fine.size() / 4);
    for (size_t i = 0; i < coarse.size(); ++i) {
        const uint8_t* at = &fine[i / (side / 2) * 2 * side + i % (side / 2) * 2];
        coarse[i] = uint8_t((at[0] + at[1] + at[side] + at[side + 1] + 2) / 4);
    }
    return coarse;
}

} // namespace

PageStore::~PageStore() { Release(); }

void PageStore::Release()
{
    if (device) {
        glDeleteTextures(1, &device);
        glFinish(); // else its memory lives on beside that of the next one
    }
    device = 0;
    present.reset();
    loaded.reset();
    layers.clear();
}

void PageStore::BeginFrame(int windowWidth, int windowHeight)
{
    ++frame;
    const int wanted = LevelFor(windowWidth, windowHeight);
    if (wanted != level)
        Release();
    level = wanted;
}

const PageStore::Table& PageStore::Prepare(const PageSet& used)
{
    PageSet homes;
    for (int page = 0; page < WhitePage; ++page)
        if (used[size_t(page)])
            homes.set(size_t(HomeOf(page)));
    if (!MakeRoom(homes)) {
        // A larger texture starts empty: what was in use just now is loaded again, the rest when it is asked for.
        const size_t count = std::max(homes.count(), layers.size() + (homes & ~present).count());
        Release();
        Allocate(count + SpareLayers);
    }
    for (int page = 0; page < WhitePage; ++page)
        if (used[size_t(page)])
            Load(page);
    return table;
}

/// The page whose layer it lies on: fine layers have room for four glyph pages.
int PageStore::HomeOf(int page) const
{
    return page < FirstGlyphPage || level > 0 ? page : FirstGlyphPage + (page - FirstGlyphPage) / 4 * 4;
}

/// Frees layers that nobody used lately until the missing ones fit.
bool PageStore::MakeRoom(const PageSet& homes)
{
    if (!device)
        return false;
    const size_t missing = (homes & ~present).count();
    size_t free = size_t(std::count_if(layers.begin(), layers.end(), [](const Layer& l) { return l.home < 0; }));
    for (Layer& layer : layers)
        if (free < missing && layer.home >= 0 && !homes[size_t(layer.home)] && frame - layer.lastUse > UnusedFrames) {
            for (int page = layer.home; page < WhitePage; ++page)
                if (HomeOf(page) == layer.home)
                    loaded.reset(size_t(page));
            present.reset(size_t(layer.home));
            layer.home = -1;
            ++free;
        }
    return free >= missing;
}

void PageStore::Allocate(size_t count)
{
    const int whole = Side() + WhiteStrip;
    glGenTextures(1, &device);
    glBindTexture(GL_TEXTURE_2D_ARRAY, device);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, Mips, GL_RGBA8, whole, whole, GLsizei(count));
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    layers.assign(count, {});

    const std::vector<uint32_t> white(size_t(whole) * WhiteStrip, 0xffffffffu);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, Side(), 0, whole, WhiteStrip, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                    white.data());
    const float middle = (float(Side()) + WhiteStrip / 2.0f) / float(whole);
    table[WhitePage] = {middle, middle, 0, 0};
}

void PageStore::Load(int page)
{
    const bool glyphs = page >= FirstGlyphPage;
    const int home = HomeOf(page), sought = present[size_t(home)] ? home : -1;
    auto layer = std::find_if(layers.begin(), layers.end(), [&](const Layer& each) { return each.home == sought; });
    layer->home = home;
    layer->lastUse = frame;
    present.set(size_t(home));
    if (!loaded[size_t(page)]) {
        loaded.set(size_t(page));
        const float whole = float(Side() + WhiteStrip), side = float(glyphs ? GlyphPages::Size : Side());
        const int quarter = page - home;
        table[size_t(page)] = {float(quarter % 2) * side / whole, float(quarter / 2) * side / whole, side / whole,
                               float(layer - layers.begin())};
        if (glyphs)
            LoadGlyphs(page, 0, GlyphPages::Size);
        else
            LoadAtlasPage(page, int(layer - layers.begin()));
    }
    if (!glyphs)
        return;
    const PixelRect change = GlyphPages::Shared().TakeChange(page - FirstGlyphPage);
    if (!change.Empty())
        LoadGlyphs(page, change.y, change.height);
}

void PageStore::LoadAtlasPage(int page, int layer)
{
    for (int mip = 0, side = Side(); mip < Mips; ++mip, side /= 2) {
        const std::vector<uint32_t> texels = Atlas::Shared().ReadPage(page, level + mip);
        if (!texels.empty())
            Send(mip, layer, {0, 0, side, side}, texels);
    }
}

/// Whole rows, since that is one call: coverage becomes white with this alpha.
void PageStore::LoadGlyphs(int page, int firstRow, int rows)
{
    constexpr int Step = 1 << (Mips - 1);
    const int end = (firstRow + rows + Step - 1) / Step * Step;
    firstRow = firstRow / Step * Step;
    const uint8_t* changed = GlyphPages::Shared().Coverage(page - FirstGlyphPage);
    std::vector<uint8_t> coverage(changed + firstRow * GlyphPages::Size, changed + end * GlyphPages::Size);
    std::vector<uint32_t> texels;
    const int quarter = page - HomeOf(page);
    for (int mip = 0, side = GlyphPages::Size; mip < Mips; ++mip, side /= 2) {
        if (mip > 0)
            coverage = Halved(coverage, size_t(side) * 2);
        texels.resize(coverage.size());
        std::transform(coverage.begin(), coverage.end(), texels.begin(),
                       [](uint8_t value) { return value * 0x01010101u; });
        Send(mip, int(table[size_t(page)][3]),
             {quarter % 2 * side, quarter / 2 * side + (firstRow >> mip), side, (end - firstRow) >> mip}, texels);
    }
}

void PageStore::Send(int mip, int layer, const PixelRect& place, const std::vector<uint32_t>& texels)
{
    glBindTexture(GL_TEXTURE_2D_ARRAY, device);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, mip, place.x, place.y, layer, place.width, place.height, 1, GL_RGBA,
                    GL_UNSIGNED_BYTE, texels.data());
}

} // namespace engine

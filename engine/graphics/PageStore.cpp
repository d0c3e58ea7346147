#include "engine/graphics/PageStore.h"

#include "engine/graphics/Atlas.h"
#include "engine/graphics/Gl.h"
#include "engine/text/GlyphPages.h"

#include <algorithm>
#include <span>
#include <utility>

namespace engine {

namespace {

constexpr int Mips = 3;
constexpr int CoarseLevel = 3;

/// Pages go after so many frames out of sight: soon when many are there, else when they will hardly come back.
constexpr unsigned ShortAbsence = 30, LongAbsence = 300;
constexpr size_t ManyTexels = size_t(20) << 20;

/// At level 0 the art is made for windows of this size.
constexpr float FinestWidth = 1440, FinestHeight = 2560;

int LevelFor(int width, int height)
{
    const float share = std::max(float(width) / FinestWidth, float(height) / FinestHeight);
    return share > 0.55f ? 0 : 1;
}

std::vector<std::vector<uint32_t>> ReadLevels(int page, int first, int count)
{
    std::vector<std::vector<uint32_t>> levels;
    for (int level = first; level < first + count; ++level) {
        levels.push_back(Atlas::Shared().ReadPage(page, level));
        gl::ToColorFormat(levels.back());
    }
    return levels;
}

void SetFilter(int mips)
{
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mips - 1);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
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

PageStore::~PageStore()
{
    for (Page& page : pages)
        Release(page);
}

void PageStore::Release(Page& page)
{
    if (page.device)
        glDeleteTextures(1, &page.device);
    page = {};
}

void PageStore::BeginFrame(int windowWidth, int windowHeight)
{
    ++frame;
    const int wanted = LevelFor(windowWidth, windowHeight);
    if (wanted != level)
        for (int page = 0; page < FirstGlyphPage; ++page)
            Release(pages[size_t(page)]);
    level = wanted;
    hasShown |= std::ranges::any_of(std::span(pages).first(FirstGlyphPage), &Page::device);
    if (loadsInBackground && hasShown)
        for (int page : Atlas::Shared().TakeExpected())
            if (!pages[size_t(page)].device)
                SendCoarse(page);
    TakeOneRead();
    ReleaseUnused();
}

void PageStore::StaySeen()
{
    for (Page& page : pages)
        if (page.lastUse + 1 == frame)
            page.lastUse = frame;
}

/// A page a frame, the one that is out of sight for longest.
void PageStore::ReleaseUnused()
{
    const std::span atlas = std::span(pages).first(FirstGlyphPage);
    Page& oldest =
        *std::ranges::min_element(atlas, {}, [this](const Page& page) { return page.device ? page.lastUse : frame; });
    if (oldest.device && frame - oldest.lastUse > (HoldsMany() ? ShortAbsence : LongAbsence))
        Release(oldest);
}

bool PageStore::HoldsMany() const
{
    const auto whole = std::ranges::count_if(std::span(pages).first(FirstGlyphPage),
                                             [](const Page& page) { return page.device && !page.isCoarse; });
    return size_t(whole) * size_t(PageSide()) * size_t(PageSide()) > ManyTexels;
}

/// One page takes a few milliseconds: the driver clears its memory first. Nor are more read ahead, they are large.
void PageStore::TakeOneRead()
{
    const auto isReading = [](const Page& page) { return bool(page.reading); };
    if (auto page = std::find_if(pages.begin(), pages.end(), isReading); page != pages.end()) {
        if (!page->reading.Done())
            return;
        const Job<Levels> done = std::exchange(page->reading, {});
        page->isCoarse = false;
        ++changes;
        if (done.Get())
            Send(*page, *done.Get(), PageSide());
    }
    for (const bool isSeen : {true, false}) // what a file merely names may never be seen
        for (int page = 0; page < FirstGlyphPage; ++page)
            if (pages[size_t(page)].isCoarse && pages[size_t(page)].isSeen == isSeen && (isSeen || !HoldsMany()))
                return StartReading(page);
}

void PageStore::StartReading(int page)
{
    pages[size_t(page)].reading =
        RunInBackground([page, level = level]() -> Result<Levels> { return ReadLevels(page, level, Mips); });
}

unsigned PageStore::Use(int number)
{
    Page& page = pages[size_t(number)];
    page.lastUse = frame;
    page.isSeen = true;
    if (number == WhitePage)
        UseWhite(page);
    else if (number >= FirstGlyphPage)
        UseGlyphs(page, number - FirstGlyphPage);
    else if (!page.device && loadsInBackground && hasShown)
        SendCoarse(number);
    else if (!page.device)
        Send(page, ReadLevels(number, level, Mips), PageSide());
    return page.device;
}

void PageStore::SendCoarse(int number)
{
    Page& page = pages[size_t(number)];
    page.isCoarse = true;
    page.lastUse = frame;
    Send(page, ReadLevels(number, CoarseLevel, 1), AtlasPageSize >> CoarseLevel);
}

/// A damaged page has no texels; what lies on it is transparent.
void PageStore::Send(Page& page, const Levels& levels, int side) const
{
    if (page.device)
        glDeleteTextures(1, &page.device);
    glGenTextures(1, &page.device);
    glBindTexture(GL_TEXTURE_2D, page.device);
    const GLenum format = gl::ColorFormat();
    SetFilter(int(levels.size()));
    for (size_t mip = 0; mip < levels.size(); ++mip, side /= 2) {
        const std::vector<uint32_t> none(levels[mip].empty() ? size_t(side) * size_t(side) : 0);
        glTexImage2D(GL_TEXTURE_2D, GLint(mip), GLint(format), side, side, 0, format, GL_UNSIGNED_BYTE,
                     none.empty() ? levels[mip].data() : none.data());
    }
}

void PageStore::UseWhite(Page& page)
{
    if (!page.device)
        Send(page, {std::vector<uint32_t>(16, 0xffffffffu)}, 4);
}

/// Coverage, read as white with this alpha. Whole rows are sent, since that is one call.
void PageStore::UseGlyphs(Page& page, int number)
{
    PixelRect change = GlyphPages::Shared().TakeChange(number);
    int side = GlyphPages::Size;
    if (!page.device) {
        glGenTextures(1, &page.device);
        glBindTexture(GL_TEXTURE_2D, page.device);
        for (int mip = 0; mip < Mips; ++mip)
            glTexImage2D(GL_TEXTURE_2D, mip, GL_R8, side >> mip, side >> mip, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
        SetFilter(Mips);
        for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        change = {0, 0, side, side};
    }
    if (change.Empty())
        return;
    constexpr int Step = 1 << (Mips - 1);
    const int first = change.y / Step * Step, end = (change.y + change.height + Step - 1) / Step * Step;
    const uint8_t* changed = GlyphPages::Shared().Coverage(number);
    std::vector<uint8_t> coverage(changed + first * side, changed + end * side);
    glBindTexture(GL_TEXTURE_2D, page.device);
    for (int mip = 0; mip < Mips; ++mip, side /= 2) {
        if (mip > 0)
            coverage = Halved(coverage, size_t(side) * 2);
        glTexSubImage2D(GL_TEXTURE_2D, mip, 0, first >> mip, side, (end - first) >> mip, GL_RED, GL_UNSIGNED_BYTE,
                        coverage.data());
    }
}

} // namespace engine

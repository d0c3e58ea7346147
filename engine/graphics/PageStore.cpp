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
constexpr int WhiteLevel = 9; ///< four texels wide

/// The number of frames after which a page that isn't drawn is released: ShortAbsence if more than ManyTexels are
/// loaded or another page needs the texture, else LongAbsence.
constexpr unsigned ShortAbsence = 30, LongAbsence = 300;
constexpr size_t ManyTexels = size_t(20) << 20;

/// The number of pages that are read at the same time. It is small because pages are large.
constexpr int ReadsAtOnce = 2;

/// The art has full resolution (level 0) for windows of this size.
constexpr float FinestWidth = 1440, FinestHeight = 2560;

int LevelFor(int width, int height)
{
    const float share = std::max(float(width) / FinestWidth, float(height) / FinestHeight);
    return share > 0.55f ? 0 : 1;
}

size_t Side(int level) { return size_t(AtlasPageSize) >> level; }

void SetFilter(int mips)
{
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mips - 1);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

/// Returns the texels at half the resolution: each is the mean of four. `fine` must have an even number of rows.
std::vector<uint8_t> Halved(const std::vector<uint8_t>& fine, size_t side)
{
    std::vector<uint8_t> coarse(fine.size() / 4);
    for (size_t i = 0; i < coarse.size(); ++i) {
        const uint8_t* at = &fine[i / (side / 2) * 2 * side + i % (side / 2) * 2];
        coarse[i] = uint8_t((at[0] + at[1] + at[side] + at[side + 1] + 2) / 4);
    }
    return coarse;
}

/// Creates a texture and binds it. This is slow because the system clears the memory: 10 to 90 ms for the largest
/// pages.
unsigned NewTexture(int level, int mips)
{
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    SetFilter(mips);
    const GLenum format = gl::ColorFormat();
    for (int mip = 0; mip < mips; ++mip)
        glTexImage2D(GL_TEXTURE_2D, mip, GLint(format), GLsizei(Side(level + mip)), GLsizei(Side(level + mip)), 0,
                     format, GL_UNSIGNED_BYTE, nullptr);
    return texture;
}

} // namespace

PageStore::Texels PageStore::Read(int page, int level)
{
    Texels texels{level, {}};
    for (int mip = 0; mip < (level == CoarseLevel ? 1 : Mips); ++mip) {
        texels.mips.push_back(Atlas::Shared().ReadPage(page, level + mip));
        gl::ToColorFormat(texels.mips.back());
    }
    return texels;
}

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
    level = LevelFor(windowWidth, windowHeight);
    hasShown |= std::ranges::any_of(std::span(pages).first(FirstGlyphPage), &Page::device);
    if (loadsInBackground && hasShown)
        for (int page : Atlas::Shared().TakeExpected())
            if (!pages[size_t(page)].device)
                SendCoarse(page);
    TakeOneRead();
    if (loadsInBackground)
        ReadAhead();
    ReleaseUnused();
}

void PageStore::KeepLastPagesInUse()
{
    for (Page& page : pages)
        if (page.lastUse + 1 == frame)
            page.lastUse = frame;
}

/// Releases at most one page in a frame: the one that wasn't drawn for the longest time.
void PageStore::ReleaseUnused()
{
    const std::span atlas = std::span(pages).first(FirstGlyphPage);
    Page& oldest =
        *std::ranges::min_element(atlas, {}, [this](const Page& page) { return page.device ? page.lastUse : frame; });
    if (oldest.device && frame - oldest.lastUse > (WholeTexels() > ManyTexels ? ShortAbsence : LongAbsence))
        Release(oldest);
}

bool PageStore::IsWhole(const Page& page) const { return page.device && page.level != CoarseLevel; }

size_t PageStore::WholeTexels() const
{
    size_t sum = 0;
    for (const Page& page : std::span(pages).first(FirstGlyphPage))
        if (IsWhole(page))
            sum += Side(page.level) * Side(page.level);
    return sum;
}

/// Sends at most one page in a frame, because creating a texture takes a while. Pages that were drawn come before those
/// that a file only names.
void PageStore::TakeOneRead()
{
    const auto page =
        std::ranges::max_element(pages, {}, [](const Page& page) { return page.reading.Done() ? 1 + page.isSeen : 0; });
    if (!page->reading.Done())
        return;
    const Job<Texels> done = std::exchange(page->reading, {});
    if (!done.Get() || done.Get()->level != level) // the window was resized while the page was read
        return;
    Send(*page, *done.Get());
    ++changes;
}

void PageStore::ReadAhead()
{
    const bool holdsMany = WholeTexels() > ManyTexels;
    auto reads = std::ranges::count_if(pages, [](const Page& page) { return bool(page.reading); });
    for (; reads < ReadsAtOnce; ++reads) {
        const auto rank = [&](const Page& page) { return std::pair(Urgency(page, holdsMany), page.lastDrawing); };
        const auto next = std::ranges::max_element(std::span(pages).first(FirstGlyphPage), {}, rank);
        if (rank(*next).first == 0)
            return;
        next->reading = RunInBackground(
            [page = int(&*next - pages.data()), level = level]() -> Result<Texels> { return Read(page, level); });
    }
}

/// Returns 0 if there is nothing to read. Pages that a file only names come last, because they may never be drawn.
int PageStore::Urgency(const Page& page, bool holdsMany) const
{
    if (!page.device || page.reading || page.level == level)
        return 0;
    if (IsWhole(page))
        return page.lastUse + 1 >= frame ? 2 : 0;
    return page.isSeen ? 3 : holdsMany ? 0 : 1;
}

bool PageStore::MayWait() const { return !loadsInBackground || (!hasShown && level > 0); }

unsigned PageStore::Use(int number)
{
    Page& page = pages[size_t(number)];
    page.lastUse = frame;
    page.lastDrawing = ++drawings;
    page.isSeen = true;
    if (number == WhitePage)
        UseWhite(page);
    else if (number >= FirstGlyphPage)
        UseGlyphs(page, number - FirstGlyphPage);
    else if (page.device ? page.level != level && !loadsInBackground : MayWait())
        Send(page, Read(number, level));
    else if (!page.device)
        SendCoarse(number);
    return page.device;
}

void PageStore::SendCoarse(int number)
{
    Page& page = pages[size_t(number)];
    page.lastUse = frame;
    Send(page, Read(number, CoarseLevel));
}

/// Copies texels to the page's texture. A damaged page has none, so its pictures become transparent.
void PageStore::Send(Page& page, const Texels& texels)
{
    if (page.device && page.level != texels.level) {
        glDeleteTextures(1, &page.device);
        page.device = 0;
    }
    if (!page.device)
        page.device = TakeUnused(texels.level);
    if (!page.device)
        page.device = NewTexture(texels.level, int(texels.mips.size()));
    page.level = texels.level;
    glBindTexture(GL_TEXTURE_2D, page.device);
    for (size_t mip = 0; mip < texels.mips.size(); ++mip) {
        const size_t side = Side(texels.level + int(mip));
        const std::vector<uint32_t> none(texels.mips[mip].empty() ? side * side : 0);
        glTexSubImage2D(GL_TEXTURE_2D, GLint(mip), 0, 0, GLsizei(side), GLsizei(side), gl::ColorFormat(),
                        GL_UNSIGNED_BYTE, none.empty() ? texels.mips[mip].data() : none.data());
    }
}

/// Returns the texture of the page that wasn't drawn for the longest time, or 0 if all pages may be drawn again soon.
unsigned PageStore::TakeUnused(int textureLevel)
{
    Page* oldest = nullptr;
    for (Page& page : std::span(pages).first(FirstGlyphPage))
        if (page.device && page.level == textureLevel && frame - page.lastUse > ShortAbsence &&
            (!oldest || page.lastUse < oldest->lastUse))
            oldest = &page;
    return oldest ? std::exchange(*oldest, {}).device : 0;
}

void PageStore::UseWhite(Page& page)
{
    if (!page.device)
        Send(page, {WhiteLevel, {std::vector<uint32_t>(16, 0xffffffffu)}});
}

/// Sends the changes of a glyph page. A texel is the coverage by a letter, which shaders read as white with this alpha.
/// Sends whole rows, because that needs only one call.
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

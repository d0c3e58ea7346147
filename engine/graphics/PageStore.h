/// Keeps the atlas and glyph pages that are in use on the graphics device, a texture for each. A page that is still
/// being read is drawn from a small coarse copy, or from the one for another window size, so that loading never holds
/// up the picture. For this folder only.
#pragma once

#include "engine/base/Workers.h"

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

/// Pages by number: first those of the atlas, then those of the glyphs, last a white one for plain rectangles.
constexpr int PageLimit = 128;
constexpr int FirstGlyphPage = 111;
constexpr int WhitePage = 127;
constexpr int AtlasPageSize = 2048;

class PageStore {
public:
    ~PageStore();

    /// Small windows take coarser pages. Once in a frame: brings what has been read to the device, a page at a time.
    void BeginFrame(int windowWidth, int windowHeight);
    /// What was seen in the last frame is in this one too, though nothing is drawn.
    void StaySeen();
    /// Counts how often a page that may be seen has changed its look.
    unsigned Changes() const { return changes; }
    /// The device's name of the texture with this page.
    unsigned Use(int page);
    int PageSide() const { return AtlasPageSize >> level; } ///< texels, once it is whole
    /// Off: a page is whole when it is first drawn, however long that takes. So it always is in the first picture of a
    /// small window: nothing stands still before it, and the pages come quickly.
    bool loadsInBackground = false;

private:
    struct Texels {
        int level;                               ///< of the first ones: 0 has all of the page, each further one half
        std::vector<std::vector<uint32_t>> mips; ///< each half as wide as the one before
    };
    struct Page {
        unsigned device = 0; ///< 0: not there
        int level = 0;       ///< of what is there
        bool isSeen = false; ///< it was drawn since it came
        unsigned lastUse = 0;
        uint64_t lastDrawing = 0; ///< the latest in a frame lie in front, and are read first
        Job<Texels> reading;
    };

    static Texels Read(int page, int level);
    bool IsWhole(const Page& page) const;
    bool MayWait() const;
    void Release(Page& page);
    void ReleaseUnused();
    size_t WholeTexels() const;
    void TakeOneRead();
    void ReadAhead();
    int Urgency(const Page& page, bool holdsMany) const;
    void Send(Page& page, const Texels& texels);
    unsigned TakeUnused(int textureLevel);
    void SendCoarse(int page);
    void UseGlyphs(Page& page, int number);
    void UseWhite(Page& page);

    std::array<Page, PageLimit> pages;
    unsigned frame = 0, changes = 0;
    uint64_t drawings = 0; ///< so far
    int level = 1;
    bool hasShown = false; ///< any page
};

} // namespace engine

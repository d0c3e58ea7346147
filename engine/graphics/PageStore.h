/// Keeps a texture on the graphics device for each atlas and glyph page that is in use. While a page is being read, it
/// is drawn from a small coarse copy, or from the version for another window size, so that frames don't wait for it.
/// Only for use in this folder.
#pragma once

#include "engine/base/Workers.h"

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

/// Page numbers: first the pages of the atlas, then those of the glyphs, and last a white one for plain rectangles.
constexpr int PageLimit = 128;
constexpr int FirstGlyphPage = 111;
constexpr int WhitePage = 127;
constexpr int AtlasPageSize = 2048;

class PageStore {
public:
    ~PageStore();

    /// Called once in a frame. Sends at most one of the pages that were read in the background to the device. Small
    /// windows use coarser pages.
    void BeginFrame(int windowWidth, int windowHeight);
    /// Counts the pages of the last frame as drawn in this one too. Called if the frame isn't drawn because nothing has
    /// changed.
    void KeepLastPagesInUse();
    /// Returns how many pages were replaced by a version that was read in the background. If the number has changed,
    /// the frame may look different.
    unsigned Changes() const { return changes; }
    /// Returns the OpenGL name of the texture with this page. Loads the page or its coarse copy if necessary.
    unsigned Use(int page);
    int PageSide() const { return AtlasPageSize >> level; } ///< texels, after the page is fully loaded
    /// If false, drawing waits until a page is fully loaded. The first frame with pictures always waits in a small
    /// window: nothing is on the screen yet that could stop moving, and coarse pages load quickly.
    bool loadsInBackground = false;

private:
    struct Texels {
        int level;                               ///< of the first mip: 0 is the full size, 1 half of it, and so on
        std::vector<std::vector<uint32_t>> mips; ///< each half as wide as the one before
    };
    struct Page {
        unsigned device = 0; ///< name of the texture; 0 if there is none
        int level = 0;       ///< of the texture
        bool isSeen = false; ///< drawn since it was loaded
        unsigned lastUse = 0;
        uint64_t lastDrawing = 0; ///< pages drawn later lie further in front, and are read first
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
    uint64_t drawings = 0; ///< number of pages drawn so far
    int level = 1;
    bool hasShown = false; ///< an atlas page was loaded before
};

} // namespace engine

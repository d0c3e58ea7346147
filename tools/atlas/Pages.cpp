/*
 * Assigns each picture a page and a position, draws the pages at several resolutions and describes
 * the result in a text index. Pack has to run first: it stores page, x and y in the pictures, and
 * WritePages and Index only read them, together with the page count it returned. Packing counts in
 * cells of 4 texels, whereas the stored positions are texels and point behind the gutter. The
 * helpers for compression, files and threads keep no state between calls except a counter for
 * temporary names.
 */
#include "tools/atlas/Pages.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <fstream>
#include <iterator>
#include <lz4.h>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

namespace fs = std::filesystem;

namespace {

/// Pictures are placed in steps of 4 texels, so that they also begin at a whole texel on the next two levels.
constexpr int Cell = 4;
constexpr int PageCells = PageSide / Cell;

using Texels = std::vector<uint32_t>;

// Rounds the picture and both gutters up to whole cells: 101 texels need 101 + 8 = 109, so 28
// cells or 112 texels. LargestPicture, 2040, gives exactly the 512 cells of a page.
int Cells(int texels) { return (texels + 2 * Gutter + Cell - 1) / Cell; }

void Place(const Picture& picture, Texels& page)
{
    // Texels outside the picture take the nearest one inside. Pack leaves Gutter texels before x
    // and y, so the negative offsets stay on the page.
    for (int y = -Gutter; y < picture.rows + Gutter; ++y)
        for (int x = -Gutter; x < picture.columns + Gutter; ++x) {
            int fromX = std::clamp(x, 0, picture.columns - 1), fromY = std::clamp(y, 0, picture.rows - 1);
            page[size_t(picture.y + y) * PageSide + size_t(picture.x + x)] =
                picture.texels[size_t(fromY) * size_t(picture.columns) + size_t(fromX)];
        }
}

Texels Halved(const Texels& fine, int side)
{
    Texels coarse(fine.size() / 4);
    for (int y = 0; y < side / 2; ++y)
        for (int x = 0; x < side / 2; ++x) {
            const uint32_t* at = &fine[size_t(y) * 2 * size_t(side) + size_t(x) * 2];
            const uint32_t four[] = {at[0], at[1], at[side], at[side + 1]};
            uint32_t result = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                // Starts at 2 so that the division by 4 rounds to the nearest: 0, 0, 1, 1 gives 4
                // / 4 = 1. The largest sum, 4 * 255 + 2 = 1022, still gives 255, so no channel
                // spills into the next.
                uint32_t sum = 2;
                for (uint32_t texel : four)
                    sum += texel >> shift & 255;
                result |= sum / 4 << shift;
            }
            coarse[size_t(y) * size_t(side / 2) + size_t(x)] = result;
        }
    return coarse;
}

/// Returns the group that names the innermost folder around the picture. Returns the number of groups if none does.
size_t GroupOf(const std::string& picture, const Groups& groups)
{
    // Goes from the inside out: for "a/b/c" it looks for "a/b", then "a". The name must be
    // relative, because the parent of "/" is "/" again and the loop wouldn't end.
    for (fs::path folder = fs::path(picture).parent_path(); !folder.empty(); folder = folder.parent_path())
        for (size_t i = 0; i < groups.size(); ++i)
            if (std::ranges::find(groups[i].folders, folder.string()) != groups[i].folders.end())
                return i;
    return groups.size();
}

/// A page to which pictures can still be added.
struct OpenPage {
    std::vector<stbrp_node> nodes = std::vector<stbrp_node>(PageCells);
    stbrp_context context;

    OpenPage() { stbrp_init_target(&context, PageCells, PageCells, nodes.data(), PageCells); }
    // The context points into itself and into `nodes`, so a page must stay where it was built. The
    // deque in Pack grows without moving it.
    OpenPage(const OpenPage&) = delete;

    /// Places the pictures that fit, and removes them from `waiting`.
    void Take(std::vector<stbrp_rect>& waiting, std::vector<Picture>& pictures, int number)
    {
        stbrp_pack_rects(&context, waiting.data(), int(waiting.size()));
        std::erase_if(waiting, [&](const stbrp_rect& rect) {
            if (rect.was_packed) {
                Picture& picture = pictures[size_t(rect.id)];
                picture.page = number;
                // From cells to texels: x = 3 has its gutter at 12 and the picture itself at 16.
                picture.x = rect.x * Cell + Gutter;
                picture.y = rect.y * Cell + Gutter;
            }
            return rect.was_packed != 0;
        });
    }
};

} // namespace

std::string Compressed(const std::vector<uint32_t>& texels)
{
    const int size = int(texels.size() * 4);
    std::string bytes(size_t(LZ4_compressBound(size)), '\0');
    int written =
        LZ4_compress_default(reinterpret_cast<const char*>(texels.data()), bytes.data(), size, int(bytes.size()));
    bytes.resize(size_t(written));
    return bytes;
}

bool Decompress(std::string_view bytes, std::vector<uint32_t>& texels)
{
    const int size = int(texels.size() * 4);
    // LZ4 returns the number of bytes written, or a negative number for malformed input. Fewer
    // bytes than `texels` holds also count as an error.
    return LZ4_decompress_safe(bytes.data(), reinterpret_cast<char*>(texels.data()), int(bytes.size()), size) == size;
}

Groups ReadGroups(const fs::path& file)
{
    std::ifstream lines(file);
    Groups groups;
    for (std::string line; std::getline(lines, line);)
        if (!line.empty() && line[0] != '#') {
            std::istringstream folders(line);
            groups.push_back({line[0] == ' ', {std::istream_iterator<std::string>(folders), {}}});
        }
    // Also reached if the file can't be opened, because then no line is read.
    if (groups.empty())
        throw std::runtime_error("cannot read " + file.string());
    return groups;
}

int Pack(std::vector<Picture>& pictures, const Groups& groups)
{
    std::vector<std::vector<stbrp_rect>> waitingGroups(groups.size() + 1);
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        waitingGroups[GroupOf(picture.name, groups)].push_back(
            {int(i), Cells(picture.columns), Cells(picture.rows), 0, 0, 0});
    }
    std::deque<OpenPage> pages(1);
    size_t outerFirst = 0, outerLast = 0;
    for (size_t group = 0; group < waitingGroups.size(); ++group) {
        std::vector<stbrp_rect>& waiting = waitingGroups[group];
        const bool isInner = group < groups.size() && groups[group].isInner;
        const size_t last = pages.size() - 1;
        // An outer group starts on the last page and continues on new ones. An inner group tries
        // the pages of its outer group, then skips those that other inner groups have added: if
        // the outer group has pages 2 and 3 and page 4 exists too, it tries 2, 3 and a new page 5.
        // The loop ends only if each picture fits on an empty page, hence LargestPicture.
        for (size_t page = isInner ? outerFirst : last; !waiting.empty();
             page = page == outerLast ? pages.size() : page + 1) {
            if (page == pages.size())
                pages.emplace_back();
            pages[page].Take(waiting, pictures, int(page));
        }
        if (!isInner) {
            // `last` is from before packing, so the range includes the page shared with earlier
            // groups.
            outerFirst = last;
            outerLast = pages.size() - 1;
        }
    }
    return int(pages.size());
}

void WritePages(const std::vector<Picture>& pictures, int pages, const fs::path& folder)
{
    InParallel(pages, [&](int number) {
        Texels texels(size_t(PageSide) * PageSide);
        for (const Picture& picture : pictures)
            if (picture.page == number)
                Place(picture, texels);
        for (int level = 0, side = PageSide; level < PageLevels; ++level, side /= 2) {
            // `side` is already that of the new level, so the texels still have twice that side.
            if (level > 0)
                texels = Halved(texels, side * 2);
            WriteFile(folder / ("page-" + std::to_string(number) + "-" + std::to_string(level)), Compressed(texels));
        }
    });
}

std::string Index(const std::vector<Picture>& pictures, int pages)
{
    // Each line: name, page, rectangle on the page, the part without transparent edges, size, pivot, border, opaque.
    std::string text = "pages " + std::to_string(pages) + " " + std::to_string(PageSide) + "\n";
    char line[400];
    for (const Picture& p : pictures) {
        std::snprintf(line, sizeof line, " %d %d %d %d %d %g %g %g %g %g %g %g %g %g %g %g %g %d\n", p.page, p.x, p.y,
                      p.columns, p.rows, double(float(p.left) * p.unitsX), double(float(p.bottom) * p.unitsY),
                      double(float(p.columns) * p.unitsX), double(float(p.rows) * p.unitsY), double(p.width),
                      double(p.height), double(p.pivotX), double(p.pivotY), double(p.border[0]), double(p.border[1]),
                      double(p.border[2]), double(p.border[3]), int(p.opaque));
        text += p.name + line;
    }
    return text;
}

void WriteFile(const fs::path& file, std::string_view bytes)
{
    fs::path temporary = file;
    // Numbers the temporary files, because two threads may write the same file: that of equal pictures.
    static std::atomic<int> counter{0};
    temporary += ".new" + std::to_string(counter++);
    std::ofstream stream(temporary, std::ios::binary);
    stream.write(bytes.data(), std::streamsize(bytes.size()));
    // Writes out what is still buffered, so an error such as a full disk may show only now.
    stream.close();
    if (!stream)
        throw std::runtime_error("cannot write " + temporary.string());
    fs::rename(temporary, file);
}

void InParallel(int count, const std::function<void(int)>& work)
{
    std::atomic<int> next = 0;
    std::mutex lock;
    std::exception_ptr error;
    auto run = [&] {
        // Each thread takes the next free index until none is left. After an error, the remaining
        // calls still run.
        for (int i = next++; i < count; i = next++)
            try {
                work(i);
            } catch (...) {
                std::lock_guard guard(lock);
                if (!error)
                    error = std::current_exception();
            }
    };
    std::vector<std::jthread> threads;
    // Starts at 1 because the calling thread works too. It does everything alone if the number of
    // cores is unknown, which is reported as 0.
    for (unsigned i = 1; i < std::min(unsigned(count), std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(run);
    run();
    // Joins the threads. Only then are all calls finished, and `error` can be read without the
    // lock.
    threads.clear();
    if (error)
        std::rethrow_exception(error);
}

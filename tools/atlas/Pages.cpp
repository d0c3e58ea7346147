#include "tools/atlas/Pages.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <lz4.h>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#define STB_RECT_PACK_IMPLEMENTATION
#define STBRP_STATIC
#include <stb/stb_rect_pack.h>

namespace fs = std::filesystem;

namespace {

/// Places count in cells of 4 texels, so that edges fall between texels on the coarser levels too.
constexpr int Cell = 4;
constexpr int PageCells = PageSide / Cell;

using Texels = std::vector<uint32_t>;

int Cells(int texels) { return (texels + 2 * Gutter + Cell - 1) / Cell; }

void Place(const Picture& picture, Texels& page)
{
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
                uint32_t sum = 2;
                for (uint32_t texel : four)
                    sum += texel >> shift & 255;
                result |= sum / 4 << shift;
            }
            coarse[size_t(y) * size_t(side / 2) + size_t(x)] = result;
        }
    return coarse;
}

std::string Compressed(const Texels& texels)
{
    const int size = int(texels.size() * 4);
    std::string bytes(size_t(LZ4_compressBound(size)), '\0');
    int written =
        LZ4_compress_default(reinterpret_cast<const char*>(texels.data()), bytes.data(), size, int(bytes.size()));
    bytes.resize(size_t(written));
    return bytes;
}

} // namespace

// Folder after folder, so that pictures which are seen together share pages; what does not fit opens the next page.
int Pack(std::vector<Picture>& pictures)
{
    std::map<std::string, std::vector<stbrp_rect>> folders;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        folders[fs::path(picture.name).parent_path()].push_back(
            {int(i), Cells(picture.columns), Cells(picture.rows), 0, 0, 0});
    }
    std::vector<stbrp_node> nodes(PageCells);
    stbrp_context page;
    int pages = 0;
    auto openPage = [&] {
        stbrp_init_target(&page, PageCells, PageCells, nodes.data(), PageCells);
        ++pages;
    };
    openPage();
    for (auto& [folder, waiting] : folders)
        while (!waiting.empty()) {
            stbrp_pack_rects(&page, waiting.data(), int(waiting.size()));
            std::erase_if(waiting, [&](const stbrp_rect& rect) {
                if (rect.was_packed) {
                    Picture& picture = pictures[size_t(rect.id)];
                    picture.page = pages - 1;
                    picture.x = rect.x * Cell + Gutter;
                    picture.y = rect.y * Cell + Gutter;
                }
                return rect.was_packed != 0;
            });
            if (!waiting.empty())
                openPage();
        }
    return pages;
}

void WritePages(const std::vector<Picture>& pictures, int pages, const fs::path& folder)
{
    InParallel(pages, [&](int number) {
        Texels texels(size_t(PageSide) * PageSide);
        for (const Picture& picture : pictures)
            if (picture.page == number)
                Place(picture, texels);
        for (int level = 0, side = PageSide; level < PageLevels; ++level, side /= 2) {
            if (level > 0)
                texels = Halved(texels, side * 2);
            WriteFile(folder / ("page-" + std::to_string(number) + "-" + std::to_string(level)), Compressed(texels));
        }
    });
}

std::string Index(const std::vector<Picture>& pictures, int pages)
{
    // name, page, rectangle on the page, kept part, size, pivot, border, opaque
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
    temporary += ".new";
    std::ofstream stream(temporary, std::ios::binary);
    stream.write(bytes.data(), std::streamsize(bytes.size()));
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
    for (unsigned i = 1; i < std::min(unsigned(count), std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(run);
    run();
    threads.clear();
    if (error)
        std::rethrow_exception(error);
}

/// Renders and packs the art. Usage: atlas ART-FOLDER OUTPUT-FOLDER
#include "tools/atlas/Pages.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> FindArt(const fs::path& folder)
{
    std::vector<fs::path> files;
    // The extensions are compared exactly, so a file that ends in ".PNG" is left out.
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".svg" || entry.path().extension() == ".png")
            files.push_back(entry.path());
    // The order in which a folder is walked is unspecified. Sorting gives the later steps the same
    // order on each run.
    std::sort(files.begin(), files.end());
    return files;
}

/// Reports all damaged pictures at once, because each attempt costs a build.
std::vector<Picture> LoadAll(const fs::path& art, const fs::path& cache)
{
    const std::vector<fs::path> files = FindArt(art);
    // All slots exist before the work starts, so each task writes only its own element and needs
    // no lock. Picture i belongs to file i, whichever task ends first.
    std::vector<Picture> pictures(files.size());
    std::atomic<bool> good = true;
    InParallel(int(files.size()), [&](int i) {
        const fs::path& file = files[size_t(i)];
        try {
            pictures[size_t(i)] = LoadPicture(art, file, cache);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s: error: %s\n", file.c_str(), error.what());
            // The error stays within its task, so the other pictures are still tried. The flag is
            // atomic because several tasks may set it at once.
            good = false;
        }
    });
    if (!good)
        throw std::runtime_error("some pictures can't be used");
    return pictures;
}

void RemoveOldPages(const fs::path& folder, int pages)
{
    for (const auto& entry : fs::directory_iterator(folder)) {
        int number = 0;
        // Pages count from 0: with 3 pages, page-2 stays and page-3 goes.
        if (std::sscanf(entry.path().filename().c_str(), "page-%d-", &number) == 1 && number >= pages)
            fs::remove(entry.path());
    }
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 3) {
        std::fprintf(stderr, "usage: atlas ART-FOLDER OUTPUT-FOLDER\n");
        return 2;
    }
    const fs::path art = arguments[1], output = arguments[2];
    fs::create_directories(output / "rendered");
    std::vector<Picture> pictures = LoadAll(art, output / "rendered");
    int pages = Pack(pictures, ReadGroups(art / "pages.txt"));
    WritePages(pictures, pages, output);
    WriteFile(output / "index.txt", Index(pictures, pages));
    // Comes last, so the surplus pages stay until the new index is written.
    RemoveOldPages(output, pages);
    std::printf("%zu pictures on %d pages\n", pictures.size(), pages);
} catch (const std::exception& error) {
    std::fprintf(stderr, "atlas: %s\n", error.what());
    return 1;
}

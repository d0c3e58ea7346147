// Checks that each folder includes headers only from itself and from the folders below it. docs/architecture.md shows
// their order.
#include "engine/base/BuildFolders.h"

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

/// All folders, from the lowest to the highest. Each may only include headers from itself and from the folders before
/// it.
static const std::vector<std::string> Order = {
    "engine/base",  "engine/text",  "engine/graphics", "engine/object", "engine/scene", "engine/audio",   "engine/net",
    "engine/view",  "engine/input", "engine/motion",   "engine/video",  "engine/ui",    "engine/physics", "engine/web",
    "engine/app",   "game/data",    "game/core",       "game/sound",    "game/chart",   "game/ui",        "game/stage",
    "game/content", "game/ads",     "game/levels",     "game/progress", "game/online",  "game/webgames",  "game/play",
    "game/modes",   "game/menus",   "game/debug"};

static size_t PlaceOf(const std::string& folder) { return size_t(std::ranges::find(Order, folder) - Order.begin()); }

/// Returns "game/data" for "game/data/files/CachedFile.h".
static std::string FolderOf(const std::string& path) { return path.substr(0, path.find('/', path.find('/') + 1)); }

class FolderOrder : public testing::TestWithParam<const char*> {};

TEST_P(FolderOrder, NothingIncludesWhatStandsAbove)
{
    constexpr std::string_view include = "#include \"";
    int includes = 0;
    for (const fs::directory_entry& file :
         fs::recursive_directory_iterator(engine::SourceFolder() + "/" + GetParam())) {
        const std::string path = fs::relative(file.path(), engine::SourceFolder()).generic_string();
        if (!file.is_regular_file() || path == "game/main.cpp" || path == "engine/Precompiled.h")
            continue;
        const size_t place = PlaceOf(FolderOf(path));
        EXPECT_LT(place, Order.size()) << path << ": this folder is missing in the list Order of this test";
        std::ifstream source(file.path());
        std::string line;
        for (int number = 1; std::getline(source, line); ++number)
            if (line.starts_with(include)) {
                ++includes;
                EXPECT_LE(PlaceOf(FolderOf(line.substr(include.size()))), place)
                    << path << ":" << number << ": " << line << " includes a higher folder (see docs/architecture.md)";
            }
    }
    EXPECT_GT(includes, 0);
}

INSTANTIATE_TEST_SUITE_P(, FolderOrder, testing::Values("engine", "game"));

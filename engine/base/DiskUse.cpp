/*
 * Walks through everything below a folder and adds up the sizes; an error ends the walk, and what
 * was counted until then is returned.
 */
#include "engine/base/DiskUse.h"

#include <algorithm>
#include <filesystem>

namespace engine {

int64_t DiskUseOf(const std::string& folder)
{
    constexpr int64_t Block = 4096;
    int64_t bytes = 0;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code noFile;
        const uintmax_t size = entry->is_regular_file(noFile) ? entry->file_size(noFile) : 0;
        // A folder has size 0 here and is raised to one block.
        bytes += noFile ? Block : std::max(Block, int64_t(size));
    }
    return bytes;
}

} // namespace engine

#include "engine/base/BuildFolders.h"

#include <filesystem>

namespace engine {

namespace fs = std::filesystem;

/// Returns the path of a file or folder beside the program, or "" if there is none of this name.
static std::string BesideProgram(std::string_view name)
{
    std::error_code error;
    const fs::path path = fs::read_symlink("/proc/self/exe", error).parent_path() / name;
    return !error && fs::exists(path, error) ? path.string() : "";
}

const std::string& SourceFolder()
{
    static const std::string& folder = *new std::string(RVX_SOURCE_DIR);
    return folder;
}

const std::string& BuildFolder()
{
    static const std::string& folder = *new std::string(RVX_BUILD_DIR);
    return folder;
}

std::string BuiltAlong(std::string_view name)
{
    const std::string path = BesideProgram(name);
    return path.empty() ? BuildFolder() + "/" + std::string(name) : path;
}

const std::string& ContentFolder()
{
    static const std::string& folder = *[] {
        std::string installed = BesideProgram("content");
        return new std::string(installed.empty() ? SourceFolder() + "/content" : installed);
    }();
    return folder;
}

} // namespace engine

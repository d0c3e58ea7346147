/*
 * Builds URLs purely from text, without looking at the disk.
 */
#include "game/data/files/FilePathUtil.h"

#include "engine/base/Files.h"

#include <fmt/core.h>

namespace rvx {

std::string FilePathUtil::GetStreamingAssetsUrl(std::string_view relativePath)
{
    return fmt::format("jar:file://{}!/assets/{}", engine::GetFolders().data, relativePath);
}

std::string FilePathUtil::ToFileUrl(std::string_view path)
{
    bool isAddress = path.starts_with("file") || path.starts_with("jar:file");
    return (isAddress ? "" : "file://") + std::string(path);
}

} // namespace rvx

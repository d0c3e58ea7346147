#include "game/content/CachedFilePath.h"

#include "engine/base/Files.h"
#include "engine/base/Uri.h"

namespace rvx {

std::string CachedFilePath(const std::string& url)
{
    std::optional<engine::Uri> address = url.starts_with("http") ? engine::Uri::Parse(url) : std::nullopt;
    engine::Result<std::string> path =
        engine::JoinInside(engine::GetFolders().persistent, address && address->IsWeb() ? address->path : url);
    return path ? *path : "";
}

} // namespace rvx

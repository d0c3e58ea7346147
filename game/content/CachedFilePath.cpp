#include "game/content/CachedFilePath.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Uri.h"

namespace rvx {

std::string CachedFilePath(const std::string& url)
{
    std::optional<engine::Uri> address = url.starts_with("http") ? engine::Uri::Parse(url) : std::nullopt;
    engine::Result<std::string> path =
        engine::JoinInside(engine::GetFolders().persistent, address && address->IsWeb() ? address->path : url);
    return path ? *path : "";
}

void DeleteDownloadedFile(const std::string& url)
{
    const std::string path = url.empty() ? "" : CachedFilePath(url);
    if (path.empty())
        return;
    if (engine::Outcome deleted = engine::DeleteFile(path); !deleted)
        engine::LogError("{}", deleted.Message());
}

} // namespace rvx

#include "game/content/CachedFilePath.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Uri.h"

#include <filesystem>

namespace rvx {

/// Records and points of the player: a list from a server must not name them.
static bool IsOwnObject(const std::string& path)
{
    const std::filesystem::path file(path);
    return file.extension() == ".dat" && file.parent_path() == engine::GetFolders().persistent;
}

std::string CachedFilePath(const std::string& url)
{
    std::optional<engine::Uri> address = url.starts_with("http") ? engine::Uri::Parse(url) : std::nullopt;
    engine::Result<std::string> path =
        engine::JoinInside(engine::GetFolders().persistent, address && address->IsWeb() ? address->path : url);
    return path && !IsOwnObject(*path) ? *path : "";
}

std::string CachedPagePath(const std::string& url)
{
    const std::optional<engine::Uri> address = engine::Uri::Parse(url);
    return CachedFilePath(address && address->IsWeb() ? "html5-games/" + address->host + address->path : url);
}

static void Delete(const std::string& path)
{
    if (path.empty())
        return;
    if (engine::Outcome deleted = engine::DeleteFile(path); !deleted)
        engine::LogError("{}", deleted.Message());
}

void DeleteDownloadedFile(const std::string& url) { Delete(url.empty() ? "" : CachedFilePath(url)); }
void DeleteDownloadedPage(const std::string& url) { Delete(url.empty() ? "" : CachedPagePath(url)); }

} // namespace rvx

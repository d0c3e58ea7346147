#include "game/content/CachedFilePath.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Uri.h"
#include "engine/scene/Archive.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"

#include <filesystem>

namespace rvx {

using namespace engine;

static CloudAssetStorage& Ages() { return ApplicationStorageFactory::Instance().CloudAssetStorage; }

/// Joins the folder, the host and the path. Returns "" if the result would lie outside of the folder. `host` is "" if
/// there is no web address.
static std::string PathBelow(const std::string& folder, const std::string& host, const std::string& path)
{
    const std::string root = GetFolders().persistent + folder;
    if (!host.empty() && !IsPlainName(host))
        return "";
    const Result<std::string> inside = JoinInside(host.empty() ? root : root + "/" + host, path);
    return inside ? *inside : "";
}

/// Takes over a file that an earlier version has downloaded. Those versions stored downloads among the player's own
/// files, and an address could name one of these. Only a bundle is certainly a download, so it is moved. Other files
/// are copied, and the copy is used until the server sends a new one.
static void TakeFormerFile(const std::string& url, const std::string& formerPath, const std::string& path)
{
    if (FileExists(path) || Ages().IsExpired(url, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA))
        return;
    const std::string former = PathBelow("", "", formerPath);
    if (former.empty() || !FileExists(former))
        return;
    Outcome taken = CreateFolder(std::filesystem::path(path).parent_path().string());
    if (taken && OpenArchive(former)) {
        taken = MoveFile(former, path);
    } else if (const Result<std::string> bytes = ReadFile(former); taken && bytes) {
        taken = WriteFile(path, *bytes);
        Ages().SetCachedTime({}, url);
    }
    if (!taken)
        LogWarning("{}", taken.Message());
}

std::string CachedFilePath(const std::string& url)
{
    const std::optional<Uri> address = Uri::Parse(url);
    if (!address || !address->IsWeb())
        return PathBelow("/downloads", "", url);
    const std::string port = address->port ? "-" + std::to_string(address->port) : "";
    const std::string path = PathBelow("/downloads", address->host + port, address->path);
    if (!path.empty())
        TakeFormerFile(url, address->path, path);
    return path;
}

std::string CachedPagePath(const std::string& url)
{
    const std::optional<Uri> address = Uri::Parse(url);
    return address && address->IsWeb() ? PathBelow("/html5-games", address->host, address->path) : CachedFilePath(url);
}

/// Deletes the file and the time of its download, so that the address counts as never downloaded.
static void Delete(const std::string& url, std::string (*pathOf)(const std::string&))
{
    const std::string path = url.empty() ? "" : pathOf(url);
    if (path.empty() || !FileExists(path))
        return;
    if (Outcome deleted = DeleteFile(path); !deleted)
        LogError("{}", deleted.Message());
    Ages().SetCachedTime({}, url);
}

void DeleteDownloadedFile(const std::string& url) { Delete(url, CachedFilePath); }
void DeleteDownloadedPage(const std::string& url) { Delete(url, CachedPagePath); }

} // namespace rvx

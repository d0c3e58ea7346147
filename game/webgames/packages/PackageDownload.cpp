/*
 * Installs a web game from its server, as the network source for PackageInstall. ReadList gets the
 * list and Fetch gets each file, both through Download, which passes on the progress and leaves
 * the outcome in `isDownloaded`. The next download overwrites that flag, so it must be read right
 * after each one. The list takes the first tenth of the progress and the files share the rest.
 */
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Uri.h"
#include "game/content/downloads/CachedFileDownloader.h"
#include "game/core/ProgressValue.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/webgames/packages/PackageInstall.h"

#include <fmt/format.h>

namespace rvx {

using namespace engine;

// The first code is for lists that can be read but have unusable contents. A list that can't be
// read at all fails with NoList instead.
static constexpr PackageWords Words{"MANIFEST_INVALID", "Web package",
                                    "Could not resolve download URL for package file: "};

static bool HasOtherVersion(const WebGameEntryRef& entry)
{
    return entry->HasBundledPackage() || WebGamePackageManager::TryGetNewestInstalledPackage(entry);
}

// The entry is copied to the base class, not moved, because HasOtherVersion still needs it.
// `patience` is read only here, so a change affects only installs created later.
PackageDownload::PackageDownload(WebGameEntryRef entry, OnProgress onProgress)
    : PackageInstall(Words, entry, entry->webVersion, std::move(onProgress)),
      stallSeconds(HasOtherVersion(entry) ? patience : FileDownload().stallSeconds)
{}

/// Downloads a file, and sets `isDownloaded` to whether that was successful.
Routine PackageDownload::Download(std::string address, std::string path, HttpFileCheck check,
                                  std::function<void(float)> onPart)
{
    // 20 x 365 x 24 = 175200, so a cached file practically never expires.
    constexpr int TwentyYears = 175200; // hours
    Routine download = CachedFileDownloader::Instance().DownloadOrLoadCached({.fileUrl = address,
                                                                              .absoluteLocalFilePath = path,
                                                                              .cachedHours = TwentyYears,
                                                                              .stallSeconds = stallSeconds,
                                                                              .isUsable = check});
    // Steps through the routine by hand instead of awaiting it, to see the progress values in
    // between. Each value is yielded again, so that the caller's scheduler still gets it.
    while (download.Step()) {
        if (const ProgressValue* part = download.Current().As<ProgressValue>())
            onPart(part->Progress);
        co_yield download.Current();
    }
    isDownloaded = download.Current().As<HttpClientResponse>() && FileExists(path);
}

/// Downloads the list each time, because an old list would install the files of another version under the number of
/// this one.
Routine PackageDownload::ReadList()
{
    Tell(0, Translated("Downloading package manifest..."));
    const std::string path = PackagePlaces::ListOf(*entry);
    (void)DeleteFile(path);
    // The bar and the text differ: a half-loaded list gives 0.05 for the bar, but "50%" in the
    // text.
    co_await Download(entry->packageManifestUrl, path, {}, [this](float part) {
        Tell(0.1f * part, fmt::format("{} {}%", Translated("Downloading package manifest..."), int(part * 100)));
    });
    const Result<std::string> text = isDownloaded ? ReadTextFile(path) : Error{"the download failed"};
    const Result<Json> list = text ? Json::Parse(*text) : Error{text.Message()};
    if (list && list->IsObject()) {
        listText = *text;
        co_return;
    }
    if (!list)
        DebugLog::LogWarning("WebGamePackageManager failed to parse package manifest: {}", list.Message());
    // A failed download, unreadable text and JSON that isn't an object all end with this one code,
    // after which a delivered version may be used.
    Fail(NoList, "Could not download or parse the web package manifest.");
}

std::string PackageDownload::AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const
{
    // The file's own address takes precedence over its path in the package. If the chosen text
    // isn't a full address, it is resolved against the address of the game.
    const std::string& wanted = file.url.empty() ? packagePath : file.url;
    std::optional<Uri> address = Uri::Parse(wanted);
    const std::optional<Uri> game = Uri::Parse(entry->url);
    if (!address && game)
        address = game->Resolve(wanted);
    // Allows only web addresses, so that a page can't get files of this machine. Refuses those of other programs on
    // this machine, too.
    const bool isAllowed =
        address && address->IsWeb() && (!IsLoopback(address->host) || (game && game->Origin() == address->Origin()));
    // An empty result makes FetchFiles end the whole install, not just skip this file.
    return isAllowed ? address->Text() : "";
}

Routine PackageDownload::Fetch(std::string address, std::string path, HttpFileCheck check)
{
    // With 3 files, each gets 0.3 of the bar. The second one starts at 0.4 and stands at 0.55 when
    // half of it is loaded.
    const float span = 0.9f / float(fileCount), base = 0.1f + span * float(fileIndex);
    const std::string text =
        fmt::format("{} {}/{}", Translated("Downloading package files..."), fileIndex + 1, fileCount);
    co_await Download(address, path, check, [&](float part) { Tell(base + span * part, text); });
    // The last file reports "ready" before PutInPlace has run, so only `installed` tells that the
    // package is in place.
    if (!isDownloaded)
        Fail("FILE_DOWNLOAD_FAILED", "Failed to download package file: " + address);
    else if (fileIndex + 1 == fileCount)
        Tell(1, Translated("Package ready."));
}

} // namespace rvx

/*
 * Installs a web game from the files delivered with the program, as one of the sources for
 * PackageInstall. ReadList ends the run early if the same version is already installed whole;
 * otherwise it reads the delivered list into `listText`. For each file of the list, AddressOf then
 * gives the source and Fetch copies it. The list and the files are both read through SendHttp.
 */
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/DebugLog.h"
#include "game/data/files/FilePathUtil.h"
#include "game/webgames/packages/PackageInstall.h"

#include <filesystem>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

// PackageInstall keeps only a reference to these words, so they must outlive each install. A local
// object in the constructor wouldn't.
static constexpr PackageWords Words{"BUNDLED_MANIFEST_INVALID", "Bundled package",
                                    "Could not resolve bundled package file path: "};

PackageDelivery::PackageDelivery(WebGameEntryRef entry, OnProgress onProgress)
    : PackageInstall(Words, entry, entry->bundledWebVersion, std::move(onProgress))
{}

Routine PackageDelivery::ReadList()
{
    auto whole = std::make_shared<WebGamePackageManager::Installed>();
    co_await PackagePlaces::FindWhole(PackagePlaces::RootOf(*entry, version), whole);
    // Setting `installed` makes Run stop after ReadList, so nothing is copied.
    installed = *whole;
    if (installed) {
        DebugLog::Log("WebGamePackageManager bundled cache hit: gameId={} bundledWebVersion={}", entry->gameId,
                      version);
        co_return;
    }
    Tell(0, Translated("Preparing bundled package..."));
    const std::string& path = entry->bundledPackageManifestPath;
    DebugLog::Log("WebGamePackageManager bundled install start: gameId={} bundledWebVersion={} bundledManifestPath={}",
                  entry->gameId, version, path);
    const HttpCallRef read = SendHttp({.url = FilePathUtil::GetStreamingAssetsUrl(path)});
    co_await read;
    // An unsuccessful request and an empty list end in the same branch. In the second case there
    // may be no problem text, hence the substitute message below.
    listText = read->Result() == HttpResult::Success ? read->Text() : "";
    if (listText.empty()) {
        DebugLog::LogWarning("WebGamePackageManager bundled manifest load failed: gameId={} bundledManifestPath={} "
                             "error={}",
                             entry->gameId, path, read->Problem());
        co_return Fail("BUNDLED_MANIFEST_LOAD_FAILED",
                       read->Problem().empty() ? "Could not read bundled package manifest." : read->Problem());
    }
    // FetchFiles parses this text again without testing the result, so unreadable text must be
    // refused here.
    if (const Result<Json> list = Json::Parse(listText); !list || !list->IsObject())
        Fail("BUNDLED_MANIFEST_INVALID", "Bundled package manifest is invalid.");
}

/// The files lie beside their list.
std::string PackageDelivery::AddressOf(const WebGamePackageFile&, const std::string& packagePath) const
{
    // Backslashes separate folders only on Windows; elsewhere parent_path would find no folder. No
    // slash is added when joining: "games/a/list.json" and "/index.html" give
    // "games/a/index.html".
    const std::filesystem::path list = Replace(entry->bundledPackageManifestPath, "\\", "/");
    return FilePathUtil::GetStreamingAssetsUrl(list.parent_path().string() + packagePath);
}

Routine PackageDelivery::Fetch(std::string address, std::string path, HttpFileCheck check)
{
    const HttpCallRef copy = SendHttp({.url = address, .file = path, .checkFile = check});
    co_await copy;
    // The file must also exist, or FetchFiles would count it as 0 bytes and install the game
    // without it.
    if (copy->Result() != HttpResult::Success || !FileExists(path)) {
        DebugLog::LogWarning("WebGamePackageManager bundled file copy failed: gameId={} bundledWebVersion={} "
                             "localPath={} error={}",
                             entry->gameId, version, path, copy->Problem());
        co_return Fail("BUNDLED_FILE_COPY_FAILED",
                       copy->Problem().empty() ? "Could not copy bundled package file." : copy->Problem());
    }
    // `fileIndex` starts at 0 and rises only after Fetch has ended. The first of 4 files therefore
    // reports 0.25 and "1/4", the last one 1 and "4/4".
    Tell(float(fileIndex + 1) / float(fileCount),
         fmt::format("{} {}/{}", Translated("Preparing bundled package..."), fileIndex + 1, fileCount));
}

} // namespace rvx

/*
 * Finds, checks, installs and deletes the offline copies of games, one folder per version.
 * EnsurePackage first looks for a whole copy of the wanted version through FindWhole, and
 * otherwise lets Install choose between the delivered files and a download. A folder counts as
 * installed only while its record can be read and its entry page exists, so deleting the record is
 * enough to withdraw a version. The routines pass their results on through shared pointers, and
 * EnsurePackage alone calls the functions of the Answer.
 */
#include "game/webgames/packages/WebGamePackageManager.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/object/RecordJson.h"
#include "game/core/AppUtils.h"
#include "game/data/DebugLog.h"
#include "game/data/SettingController.h"
#include "game/webgames/packages/PackageInstall.h"

namespace rvx {

using namespace engine;
using Installed = WebGamePackageManager::Installed;

// Installed packages

static std::string FolderOf(WebGameEntry& entry)
{
    return GetFolders().persistent + "/web-game-packages/" + entry.GetCacheKey();
}

std::string PackagePlaces::RootOf(WebGameEntry& entry, int64_t version)
{
    return FolderOf(entry) + "/" + std::to_string(version);
}

std::string PackagePlaces::ListOf(WebGameEntry& entry)
{
    return GetFolders().persistent + "/web-game-package-manifests/" + entry.GetCacheKey() + ".json";
}

// A missing record is an ordinary case and isn't logged, but an unreadable one is. Both mean that
// nothing is installed. This is the quick check: the other files aren't looked at here, but in
// FindWhole.
Installed PackagePlaces::ReadInstalled(const std::string& root)
{
    const std::string record = root + "/" + Record;
    if (!FileExists(record))
        return {};
    const Result<std::string> text = ReadTextFile(record);
    Result<Installed> installed = text ? FromJson<WebGameInstalledPackageMetadata>(*text) : Error{text.Message()};
    if (!installed)
        DebugLog::LogWarning("WebGamePackageManager failed to read installed package metadata: {}",
                             installed.Message());
    // The result can hold an error, and the optional in it can be empty, so both are tested before
    // the record is used.
    if (!installed || !*installed)
        return {};
    const Result<std::string> page = JoinInside(root, NormalizePackagePath((*installed)->entryPath));
    return page && FileExists(*page) ? *installed : Installed();
}

Routine PackagePlaces::FindWhole(std::string root, std::shared_ptr<Installed> found)
{
    *found = ReadInstalled(root);
    if (!*found)
        co_return;
    // The job gets copies of the folder and the record, because it works in the background while
    // this routine waits.
    const Job<Done> check = RunInBackground([root, record = **found] { return CheckFiles(root, record); });
    co_await Until([check] { return check.Done(); });
    if (check.Get())
        co_return;
    LogWarning("The installed web game {} is damaged: {}", (*found)->gameId, check.Get().Message());
    // The warning above still needs the record, so it is dropped only now.
    found->reset();
    // Without its record, ReadInstalled no longer finds this version, even after a restart. The
    // other files stay until the version is installed again or ClearOlderVersions removes them.
    if (const Outcome forgotten = DeleteFile(root + "/" + Record); !forgotten)
        LogError("{}", forgotten.Message());
}

std::string WebGamePackageManager::GetInstallRoot(const WebGameEntryRef& entry, int64_t version)
{
    return entry ? PackagePlaces::RootOf(*entry, version) : "";
}

Installed WebGamePackageManager::TryGetInstalledPackage(const WebGameEntryRef& entry)
{
    // Checks only the record and the entry page, so a copy with other damaged files is still
    // returned.
    return entry ? PackagePlaces::ReadInstalled(PackagePlaces::RootOf(*entry, entry->webVersion)) : Installed();
}

/// Ignores unfinished installations: the names of their folders aren't version numbers.
Installed WebGamePackageManager::TryGetNewestInstalledPackage(const WebGameEntryRef& entry)
{
    Installed newest;
    if (!entry)
        return newest;
    for (const std::string& version : ListFolders(FolderOf(*entry))) {
        const Installed found = PackagePlaces::ReadInstalled(FolderOf(*entry) + "/" + version);
        // The folder "12" must hold the record of version 12. A folder "12.part" with the same
        // record is skipped. Versions are compared as numbers, so that 10 is newer than 9.
        if (found && std::to_string(found->webVersion) == version &&
            (!newest || found->webVersion > newest->webVersion))
            newest = found;
    }
    return newest;
}

void WebGamePackageManager::ClearCachedPackage(const WebGameEntryRef& entry)
{
    if (!entry)
        return;
    // Both deletions have run before the loop looks at the first outcome, so a failure of one
    // doesn't prevent the other.
    for (const Outcome& cleared : {DeleteFile(PackagePlaces::ListOf(*entry)), DeleteFolder(FolderOf(*entry))})
        if (!cleared)
            DebugLog::LogWarning("{}", cleared.Message());
}

// The entry must not be null. If version 5 is played, the folders "4" and "5.part" are deleted,
// while "5" and "6" stay if their records can be read.
Routine WebGamePackageManager::ClearOlderVersions(WebGameEntryRef entry, int64_t playedVersion)
{
    std::vector<std::string> old;
    for (const std::string& version : ListFolders(FolderOf(*entry))) {
        const std::string root = FolderOf(*entry) + "/" + version;
        const Installed found = PackagePlaces::ReadInstalled(root);
        const bool isWhole = found && std::to_string(found->webVersion) == version;
        if (!isWhole || found->webVersion < playedVersion)
            old.push_back(root);
    }
    // The folders are deleted one after another in the background, and a failure doesn't stop the
    // rest.
    for (const std::string& root : old) {
        const Job<Done> clear = RunInBackground([root] { return DeleteFolder(root); });
        co_await Until([clear] { return clear.Done(); });
        if (!clear.Get())
            LogWarning("{}", clear.Get().Message());
    }
}

// Installation

static Routine InstallDelivered(WebGameEntryRef entry, PackageInstall::OnProgress onProgress,
                                std::shared_ptr<Installed> result, const char* reason)
{
    DebugLog::Log("WebGamePackageManager decision: try bundled {} for {}. bundledWebVersion={}", reason, entry->gameId,
                  entry->bundledWebVersion);
    PackageDelivery delivery(entry, onProgress);
    // The delivery is a local of this coroutine, so it stays alive while its routine is awaited.
    co_await delivery.Run();
    *result = delivery.installed;
    // The problem is only logged. Install goes on to report what went wrong with the network or
    // the server instead.
    if (!delivery.installed)
        DebugLog::LogWarning("WebGamePackageManager failed to install bundled package for {}: {} {}", entry->gameId,
                             delivery.problem.code, delivery.problem.message);
}

/// Returns true if a newer version than the delivered one is installed. The delivered one must not be used then,
/// because an older game couldn't read what the newer one has saved. The caller opens the newest installed version
/// instead.
static bool HasNewerThanDelivered(const WebGameEntryRef& entry)
{
    const Installed newest = WebGamePackageManager::TryGetNewestInstalledPackage(entry);
    return newest && newest->webVersion > entry->bundledWebVersion;
}

// Takes the delivered files at once if they have the wanted version, and otherwise needs the
// network. Suppose version 7 is wanted and 5 is delivered: 7 is downloaded, and 5 is only used if
// the device is offline or the list can't be had. If 6 is already installed, 5 isn't used even
// then, and the problem is reported.
static Routine Install(WebGameEntryRef entry, PackageInstall::OnProgress onProgress, std::shared_ptr<Installed> result,
                       std::shared_ptr<PackageProblem> problem)
{
    const bool isFresh = SettingController::IgnoreWebCache;
    const bool canDeliver = !isFresh && entry->HasBundledPackage();
    if (canDeliver && entry->bundledWebVersion == entry->webVersion)
        co_await InstallDelivered(entry, onProgress, result, "package");
    // If the delivered files couldn't be installed, the result is still empty and the download
    // gets its turn.
    if (*result)
        co_return;
    const bool canFallBack = canDeliver && !HasNewerThanDelivered(entry);
    if (!AppUtils::IsInternetReachable()) {
        DebugLog::LogWarning("WebGamePackageManager device offline while preparing package for {}.", entry->gameId);
        // The problem is set even if this fallback succeeds. That does no harm, because
        // EnsurePackage looks at the result first.
        if (canFallBack)
            co_await InstallDelivered(entry, onProgress, result, "fallback while offline");
        *problem = {"OFFLINE_NOT_READY", "No installed package is available and the device is offline."};
        co_return;
    }
    DebugLog::Log("WebGamePackageManager decision: download package from server for {}. targetWebVersion={} "
                  "packageManifestUrl={}",
                  entry->gameId, entry->webVersion, entry->packageManifestUrl);
    PackageDownload download(entry, onProgress);
    co_await download.Run();
    *result = download.installed;
    *problem = download.problem;
    // Other problems of a download, which come after the list was received, don't lead to the
    // delivered version.
    if (canFallBack && problem->code == PackageDownload::NoList)
        co_await InstallDelivered(entry, onProgress, result, "fallback after manifest error");
}

Routine WebGamePackageManager::EnsurePackage(WebGameEntryRef entry, Answer answer)
{
    // Filled by the routines that are awaited below, since these have no return value of their
    // own.
    auto problem = std::make_shared<PackageProblem>();
    auto installed = std::make_shared<Installed>();
    if (!entry || !entry->IsValid() || !entry->HasPackageManifest()) {
        *problem = {"INVALID_ENTRY", "Web game entry is invalid or does not define a package manifest."};
    } else {
        const bool isFresh = SettingController::IgnoreWebCache;
        DebugLog::Log("WebGamePackageManager decision start: gameId={} targetWebVersion={} bundledWebVersion={} "
                      "ignoreWebCache={}",
                      entry->gameId, entry->webVersion, entry->bundledWebVersion, isFresh);
        // Deleting the folder makes FindWhole find nothing, so that the version is installed anew.
        // Other versions stay.
        if (isFresh)
            if (const Outcome cleared = DeleteFolder(PackagePlaces::RootOf(*entry, entry->webVersion)); !cleared)
                DebugLog::LogWarning("{}", cleared.Message());
        co_await PackagePlaces::FindWhole(PackagePlaces::RootOf(*entry, entry->webVersion), installed);
        // A record with another version than its folder doesn't count, just as in the search for
        // the newest version.
        if (*installed && (*installed)->webVersion != entry->webVersion)
            installed->reset();
        if (!*installed)
            co_await Install(entry, answer.onProgress, installed, problem);
    }
    // The second condition tests the result again. Otherwise, a success without an onSuccess
    // function would be reported as an error.
    if (*installed && answer.onSuccess)
        answer.onSuccess(**installed);
    else if (!*installed && answer.onError)
        answer.onError(problem->code, problem->message);
}

} // namespace rvx

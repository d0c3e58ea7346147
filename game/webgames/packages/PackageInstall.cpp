/*
 * Collects the files of a web game in a staging folder, checks each against the package list and
 * then replaces the old installation with that folder. Run calls ReadList, FetchFiles and
 * PutInPlace in this order and stops as soon as `problem` is set; where the files come from is
 * left to the derived class. CheckFiles later repeats the comparison on an installed version, with
 * the list stored beside its files. An object serves for one run only, because `problem` and
 * `installedBytes` are never reset.
 */
#include "game/webgames/packages/PackageInstall.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "engine/object/RecordJson.h"
#include "game/content/Html5GameData.h"

namespace rvx {

using namespace engine;

namespace {

constexpr size_t MostFiles = 5000;
// 512 x 2^20 = 536870912 bytes. The shift is calculated as int, so a limit of 2048 or more would
// need a 64-bit operand.
constexpr int64_t MostBytes = 512 << 20;

/// Returns true if the file is a sign-in page. Networks that require a sign-in answer every request with such a page.
bool IsSignIn(const std::string& name, const std::string& file)
{
    // A page of the game is HTML itself, so its beginning proves nothing and its content must be
    // examined. For other files, such as scripts or pictures, an HTML beginning is enough.
    if (ToLower(name).ends_with(".html"))
        return AsksForSignIn(file);
    const std::string start = ToLower(Trim(DecodeText(std::string_view(file).substr(0, 1000))));
    return start.starts_with("<!doctype html") || start.starts_with("<html");
}

/// Returns a check that refuses files that differ from the list, because pages run with the rights of their game.
HttpFileCheck CheckAgainst(const WebGamePackageFile& promised)
{
    // Copies the values instead of keeping a reference to `promised`, because the check runs
    // later, during the download.
    return [name = promised.path, size = promised.sizeBytes,
            sha256 = promised.sha256](const std::string& path) -> Outcome {
        const Result<std::string> file = ReadFile(path);
        if (!file)
            return Error{file.Message()};
        // A size of 0 or less means that the list gives none.
        if (size > 0 && int64_t(file->size()) != size)
            return Error{"The file's size differs from the list."};
        if (!sha256.empty() && !EqualsIgnoreCase(Sha256Hex(*file), Trim(sha256)))
            return Error{"The file's checksum differs from the list."};
        // Needed only without a checksum. A matching checksum already proves that this is the
        // listed file, even if it looks like a sign-in page.
        if (sha256.empty() && IsSignIn(name, *file))
            return Error{"The network sent a sign-in page instead of the file."};
        return Done{};
    };
}

} // namespace

/// Lists may leave out the sizes of files. The total size then shows whether a file was cut off.
Outcome PackagePlaces::CheckFiles(const std::string& root, const WebGameInstalledPackageMetadata& record)
{
    const Result<std::string> text = ReadTextFile(root + "/" + OwnList);
    const auto list = text ? FromJson<WebGamePackageManifest>(*text) : Error{text.Message()};
    if (!list || !*list)
        return Error{list ? "its list is empty" : list.Message()};
    int64_t bytes = 0;
    for (const WebGamePackageFile& file : (*list)->files) {
        const Result<std::string> path = JoinInside(root, NormalizePackagePath(file.path));
        const Outcome checked = path ? CheckAgainst(file)(*path) : Error{path.Message()};
        if (!checked)
            return Error{file.path + ": " + checked.Message()};
        bytes += FileLength(*path) ? *FileLength(*path) : 0;
    }
    // If files of 700 and 300 bytes were recorded as 1000 and the second is cut to 200, the sum is
    // 900 and the version counts as damaged.
    return bytes == record.estimatedSizeBytes ? Outcome(Done{}) : Error{"the total size of the files has changed"};
}

PackageInstall::PackageInstall(const PackageWords& words, WebGameEntryRef entry, int64_t version, OnProgress onProgress)
    : entry(std::move(entry)), version(version), words(words), onProgress(std::move(onProgress))
{}

void PackageInstall::Tell(float progress, const std::string& text) const
{
    if (onProgress)
        onProgress(progress, text);
}

Routine PackageInstall::Run()
{
    co_await ReadList();
    if (installed || HasFailed())
        co_return;
    co_await FetchFiles();
    if (HasFailed())
        co_return;
    if (const Outcome done = PutInPlace(); !done)
        Fail("INSTALL_FAILED", done.Message());
}

Routine PackageInstall::FetchFiles()
{
    const std::string kind = words.kind;
    FromJson(*Json::Parse(listText), list); // ReadList has checked that the text is valid
    fileCount = list.files.size();
    // Without this test the loop below would do nothing, and PutInPlace would replace a working
    // version with an empty one.
    if (list.files.empty())
        co_return Fail(words.invalid, kind + " manifest does not contain any files.");
    if (fileCount > MostFiles)
        co_return Fail(words.invalid, kind + " manifest contains too many files.");
    // Remains of an interrupted install are deleted first. Otherwise files that aren't in the new
    // list would be moved into place, too.
    stagingRoot = PackagePlaces::RootOf(*entry, version) + "_staging";
    const Outcome emptied = DeleteFolder(stagingRoot);
    const Outcome made = emptied ? CreateFolder(stagingRoot) : emptied;
    if (!made)
        co_return Fail("INSTALL_FAILED", made.Message());

    // The counter is a member because Fetch uses it to report the progress.
    for (fileIndex = 0; fileIndex < fileCount; ++fileIndex) {
        const WebGamePackageFile& file = list.files[fileIndex];
        const std::string packagePath = NormalizePackagePath(file.path);
        if (packagePath.empty())
            co_return Fail(words.invalid, kind + " manifest contains an invalid file path.");
        const Result<std::string> path = JoinInside(stagingRoot, packagePath);
        if (!path)
            co_return Fail("INVALID_PATH", kind + " file path escapes the package directory.");
        const std::string address = AddressOf(file, packagePath);
        if (address.empty())
            co_return Fail(words.invalid, words.noAddress + file.path);
        co_await Fetch(address, *path, CheckAgainst(file));
        if (HasFailed())
            co_return;
        // A file that is listed twice counts twice, here as in CheckFiles, so that the two sums
        // can be compared.
        installedBytes += FileLength(*path) ? *FileLength(*path) : 0;
        if (installedBytes > MostBytes)
            co_return Fail(words.invalid, kind + " is too large.");
    }
}

Outcome PackageInstall::PutInPlace()
{
    // `version` may differ from the entry's webVersion, as a delivered package has its own number.
    // In spite of its name, estimatedSizeBytes is the exact sum of the fetched files, and
    // CheckFiles requires that it matches.
    const WebGameInstalledPackageMetadata record{
        .gameId = entry->gameId,
        .cacheKey = entry->GetCacheKey(),
        .webVersion = version,
        .entryPath = NormalizePackagePath(list.entry.empty() ? "/index.html" : list.entry),
        .estimatedSizeBytes = installedBytes};
    const std::string root = PackagePlaces::RootOf(*entry, version);
    // The list and the record are written into the staging folder, so that they arrive together
    // with the files in a single move.
    Outcome done = WriteFile(stagingRoot + "/" + PackagePlaces::OwnList, listText);
    if (done)
        done = WriteFile(stagingRoot + "/" + PackagePlaces::Record, ToJson(record));
    if (done)
        // first, so that a half-deleted game doesn't count as installed
        done = DeleteFile(root + "/" + PackagePlaces::Record);
    if (done)
        done = DeleteFolder(root);
    if (done)
        done = MoveFile(stagingRoot, root);
    // Set only after the move, so that a failed step leaves `installed` empty and Run reports the
    // error.
    if (done)
        installed = record;
    return done;
}

} // namespace rvx

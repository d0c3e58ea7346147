/// Puts one version of a web game together beside its place, and moves it there when all of it is whole. Where the
/// files come from is the business of the two classes at the end.
#pragma once

#include "engine/net/Http.h"
#include "game/webgames/packages/WebGamePackageManager.h"

namespace rvx {

struct PackageProblem {
    std::string code, message;
};

/// How a kind of package tells its problems.
struct PackageWords {
    const char* invalid; ///< the code of a bad list
    const char* kind;    ///< "Web package"
    const char* noAddress;
};

class PackageInstall {
public:
    using OnProgress = std::function<void(float progress, const std::string& text)>;

    virtual ~PackageInstall() = default;
    /// Ends with one of the two.
    engine::Routine Run();
    WebGamePackageManager::Installed installed;
    PackageProblem problem;

protected:
    PackageInstall(const PackageWords& words, WebGameEntryRef entry, int64_t version, OnProgress onProgress);

    /// Fills `listText`, or leaves a problem.
    virtual engine::Routine ReadList() = 0;
    /// "" when there is none.
    virtual std::string AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const = 0;
    /// Leaves a problem when the file isn't there afterwards.
    virtual engine::Routine Fetch(std::string address, std::string path, engine::HttpFileCheck check) = 0;

    void Fail(std::string code, std::string message) { problem = {std::move(code), std::move(message)}; }
    bool HasFailed() const { return !problem.code.empty(); }
    void Tell(float progress, const std::string& text) const;

    const WebGameEntryRef entry;
    const int64_t version;
    std::string listText;
    size_t fileIndex = 0, fileCount = 0; ///< of the file that is fetched

private:
    engine::Routine FetchFiles();
    engine::Outcome PutInPlace();

    const PackageWords& words;
    OnProgress onProgress;
    WebGamePackageManifest list;
    std::string stagingRoot;
    int64_t installedBytes = 0;
};

/// From the server that the entry names.
class PackageDownload : public PackageInstall {
public:
    PackageDownload(WebGameEntryRef entry, OnProgress onProgress);
    static constexpr const char* NoList = "MANIFEST_LOAD_FAILED"; ///< then a delivered version may help
    static inline int patience = 8; ///< seconds with a silent server, when another version could be played meanwhile

private:
    engine::Routine ReadList() override;
    std::string AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const override;
    engine::Routine Fetch(std::string address, std::string path, engine::HttpFileCheck check) override;
    engine::Routine Download(std::string address, std::string path, engine::HttpFileCheck check,
                             std::function<void(float)> onPart);

    const int stallSeconds;
    bool isDownloaded = false; ///< the last one
};

/// From what was delivered with the program. An install of that version that is there already is taken as it is.
class PackageDelivery : public PackageInstall {
public:
    PackageDelivery(WebGameEntryRef entry, OnProgress onProgress);

private:
    engine::Routine ReadList() override;
    std::string AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const override;
    engine::Routine Fetch(std::string address, std::string path, engine::HttpFileCheck check) override;
};

namespace PackagePlaces {

std::string RootOf(WebGameEntry& entry, int64_t version);
std::string ListOf(WebGameEntry& entry); ///< the last list that was downloaded
constexpr const char* Record = ".package-install.json";
constexpr const char* OwnList = "web-package.json"; ///< by which an install came

/// None when its record or its first page is missing.
WebGamePackageManager::Installed ReadInstalled(const std::string& root);
/// The same, when all its files are still as they were installed. One that is damaged is forgotten, so that somebody
/// fetches it anew.
engine::Routine FindWhole(std::string root, std::shared_ptr<WebGamePackageManager::Installed> found);
/// Reads all files of an install, so it may take a while.
engine::Outcome CheckFiles(const std::string& root, const WebGameInstalledPackageMetadata& record);

} // namespace PackagePlaces

} // namespace rvx

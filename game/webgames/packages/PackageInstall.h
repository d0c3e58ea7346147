/// Installs one version of a web game. The files are collected in a separate folder, which is moved to its place once
/// it is complete. The two classes at the end define where the files come from.
#pragma once

#include "engine/net/Http.h"
#include "game/webgames/packages/WebGamePackageManager.h"

namespace rvx {

struct PackageProblem {
    std::string code, message;
};

/// The texts for the error messages of one kind of package.
struct PackageWords {
    const char* invalid; ///< the error code for a bad list
    const char* kind;    ///< "Web package"
    const char* noAddress;
};

class PackageInstall {
public:
    using OnProgress = std::function<void(float progress, const std::string& text)>;

    virtual ~PackageInstall() = default;
    /// Installs the package. Afterwards either `installed` or `problem` is set.
    engine::Routine Run();
    WebGamePackageManager::Installed installed;
    PackageProblem problem;

protected:
    PackageInstall(const PackageWords& words, WebGameEntryRef entry, int64_t version, OnProgress onProgress);

    /// Fills `listText`. If this version is already installed, sets `installed` instead. On errors, calls Fail.
    virtual engine::Routine ReadList() = 0;
    /// Returns "" if the file has no valid address.
    virtual std::string AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const = 0;
    /// Copies or downloads a file to `path`. If the file isn't there afterwards, calls Fail.
    virtual engine::Routine Fetch(std::string address, std::string path, engine::HttpFileCheck check) = 0;

    void Fail(std::string code, std::string message) { problem = {std::move(code), std::move(message)}; }
    bool HasFailed() const { return !problem.code.empty(); }
    void Tell(float progress, const std::string& text) const;

    const WebGameEntryRef entry;
    const int64_t version;
    std::string listText;
    size_t fileIndex = 0, fileCount = 0; ///< the file that is being fetched, and the number of files

private:
    engine::Routine FetchFiles();
    engine::Outcome PutInPlace();

    const PackageWords& words;
    OnProgress onProgress;
    WebGamePackageManifest list;
    std::string stagingRoot;
    int64_t installedBytes = 0;
};

/// Downloads a package from the server that the entry names.
class PackageDownload : public PackageInstall {
public:
    PackageDownload(WebGameEntryRef entry, OnProgress onProgress);
    /// the error after which a delivered version may be used
    static constexpr const char* NoList = "MANIFEST_LOAD_FAILED";
    /// Seconds without data after which a download fails, if another version can be played instead.
    static inline int patience = 8;

private:
    engine::Routine ReadList() override;
    std::string AddressOf(const WebGamePackageFile& file, const std::string& packagePath) const override;
    engine::Routine Fetch(std::string address, std::string path, engine::HttpFileCheck check) override;
    engine::Routine Download(std::string address, std::string path, engine::HttpFileCheck check,
                             std::function<void(float)> onPart);

    const int stallSeconds;
    bool isDownloaded = false; ///< whether the last download was successful
};

/// Installs the package that is delivered with the program. If its version is already installed and undamaged, keeps
/// that.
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
std::string ListOf(WebGameEntry& entry); ///< the path of the last list that was downloaded
constexpr const char* Record = ".package-install.json";
constexpr const char* OwnList = "web-package.json"; ///< the list with which a version was installed

/// Reads the record of an installed version. Returns nothing if the record or the game's first page is missing.
WebGamePackageManager::Installed ReadInstalled(const std::string& root);
/// Like ReadInstalled, but also checks that no file has changed since the installation. If one has, deletes the record,
/// so that the game is installed anew.
engine::Routine FindWhole(std::string root, std::shared_ptr<WebGamePackageManager::Installed> found);
/// Compares all files of an installed version with their list. May take a while, because it reads them completely.
engine::Outcome CheckFiles(const std::string& root, const WebGameInstalledPackageMetadata& record);

} // namespace PackagePlaces

} // namespace rvx

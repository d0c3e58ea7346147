/// Finds and installs offline copies of web games. Their files are delivered with the program or downloaded from the
/// game's server. A version is put in its place only when it is complete and all files match the list, so that the old
/// version stays playable if an installation fails.
///
///     web-game-packages/KEY/VERSION/          the files, with their list and a record of the installation
///     web-game-package-manifests/KEY.json     the last list that was downloaded
#pragma once

#include "engine/object/Routine.h"
#include "game/webgames/catalog/WebGameCatalog.h"
#include "game/webgames/packages/WebGamePackage.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace rvx {

class WebGamePackageManager {
public:
    using Installed = std::optional<WebGameInstalledPackageMetadata>;
    /// Either `onSuccess` or `onError` is called, once. Each of these functions may be empty.
    struct Answer {
        std::function<void(float progress, const std::string& text)> onProgress = {};
        std::function<void(const WebGameInstalledPackageMetadata&)> onSuccess = {};
        std::function<void(const std::string& code, const std::string& message)> onError = {};
    };

    /// Installs the version that the entry names, if it is missing or damaged. If there is no network or the server
    /// doesn't send the list of files, installs the delivered version instead, unless a newer one is installed.
    static engine::Routine EnsurePackage(WebGameEntryRef entry, Answer answer);

    /// only the version that the entry names
    static Installed TryGetInstalledPackage(const WebGameEntryRef& entry);
    static Installed TryGetNewestInstalledPackage(const WebGameEntryRef& entry); ///< of all versions
    static std::string GetInstallRoot(const WebGameEntryRef& entry, int64_t version);
    /// Deletes the versions before `playedVersion`, and what unfinished installations have left.
    static engine::Routine ClearOlderVersions(WebGameEntryRef entry, int64_t playedVersion);
    static void ClearCachedPackage(const WebGameEntryRef& entry); ///< deletes all versions
};

} // namespace rvx

/// Offline copies of web games: finds them, and gets them from what was delivered with the program or from the game's
/// server. A version takes its place only when all its files are there and are what the list promises, so whatever
/// fails leaves the old one playable.
///
///     web-game-packages/KEY/VERSION/          the files, with the list they came by and a record of the install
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
    /// One of the last two comes, once. Any may be absent.
    struct Answer {
        std::function<void(float progress, const std::string& text)> onProgress = {};
        std::function<void(const WebGameInstalledPackageMetadata&)> onSuccess = {};
        std::function<void(const std::string& code, const std::string& message)> onError = {};
    };

    /// The version that the entry names, from wherever it can be had. Without a network the delivered one does.
    static engine::Routine EnsurePackage(WebGameEntryRef entry, Answer answer);

    static Installed TryGetInstalledPackage(const WebGameEntryRef& entry);       ///< the version that the entry names
    static Installed TryGetNewestInstalledPackage(const WebGameEntryRef& entry); ///< any version
    static std::string GetInstallRoot(const WebGameEntryRef& entry, int64_t version);
    /// What older versions and broken-off downloads have left.
    static engine::Routine ClearOlderVersions(WebGameEntryRef entry, int64_t playedVersion);
    static void ClearCachedPackage(const WebGameEntryRef& entry); ///< all versions
};

} // namespace rvx

/// Loads the list of web games: the newest one from its server, otherwise the last downloaded copy, otherwise the list
/// that is delivered with the program. Each screen has its own loader, but they share the loaded list.
///
///     co_await loader.EnsureCatalogLoaded(webGameCatalog, true, onProgress);
///     if (loader.Catalog() && loader.Catalog()->HasPortal()) ...
#pragma once

#include "engine/object/Routine.h"
#include "game/webgames/catalog/WebGameCatalog.h"

#include <functional>
#include <string>

namespace rvx {

class WebGameCatalogRuntimeLoader {
public:
    using CatalogRef = engine::AssetRef<WebGameCatalog>;
    using OnProgress = std::function<void(float progress, const std::string& text)>;

    /// Loads the list. If `allowDownload` is false or the download fails, uses the last copy, or `fallback` if there is
    /// no copy.
    engine::Routine EnsureCatalogLoaded(CatalogRef fallback, bool allowDownload, OnProgress onProgress = {});

    const CatalogRef& Catalog() const { return own.catalog; }
    int64_t LoadedCatalogVersion() const { return own.version; }
    const std::string& LoadedCatalogJson() const { return own.json; } ///< as it is passed to portals

    static std::string GetCatalogUrl();
    static std::string GetCacheFilePath(const std::string& catalogUrl);
    /// Returns the address of the portal, or the folder of the list if the list has no portal. Returns "" if no server
    /// is configured.
    static std::string GetPortalUrl();
    static inline double patience = 8; ///< seconds without progress after which the last copy is used

private:
    struct Loaded {
        CatalogRef catalog;
        int64_t version = 0;
        std::string json, url;
        bool isFromServer = false;
    };

    engine::Routine LoadCatalog(CatalogRef fallback, bool allowDownload, OnProgress onProgress);
    static engine::Routine Download(std::string url, OnProgress onProgress, std::shared_ptr<std::string> json);
    static bool Read(const std::string& json, Loaded& loaded);
    static bool ReadCopy(Loaded& loaded);
    static Loaded FromFallback(const CatalogRef& fallback);

    Loaded own;
    static Loaded shared;
};

} // namespace rvx

/// Gets the list of web games: the newest from its server, else the last copy, else the one that was delivered. Screens
/// have a loader each; what one has got, the others take.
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

    /// Always ends with a list, as long as there is a fallback. Without leave to download the last copy does.
    engine::Routine EnsureCatalogLoaded(CatalogRef fallback, bool allowDownload, OnProgress onProgress = {});

    const CatalogRef& Catalog() const { return own.catalog; }
    int64_t LoadedCatalogVersion() const { return own.version; }
    const std::string& LoadedCatalogJson() const { return own.json; } ///< as portals get it

    static std::string GetCatalogUrl();
    static std::string GetCacheFilePath(const std::string& catalogUrl);
    /// That of the portal, else the folder in which the list lies. "" without a server.
    static std::string GetPortalUrl();
    static inline double patience = 8; ///< seconds without a byte, after which the last copy does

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

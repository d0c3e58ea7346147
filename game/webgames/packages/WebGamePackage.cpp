/*
 * Names the stored fields of package lists and records, and brings package paths into one form.
 */
#include "game/webgames/packages/WebGamePackage.h"

#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(WebGamePackageFile) { FIELDS(path, url, sizeBytes, sha256) }
DESCRIBE(WebGamePackageManifest) { FIELDS(gameId, entry, files) }
DESCRIBE(WebGameInstalledPackageMetadata) { FIELDS(gameId, cacheKey, webVersion, entryPath, estimatedSizeBytes) }

std::string NormalizePackagePath(std::string_view path)
{
    if (path.empty())
        return "";
    // " game\index.html " becomes "/game/index.html". A path of spaces only becomes "/", not an
    // empty text.
    const std::string normal = engine::Trim(engine::Replace(path, "\\", "/"));
    return normal.starts_with('/') ? normal : "/" + normal;
}

} // namespace rvx

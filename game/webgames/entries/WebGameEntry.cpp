/*
 * Defines which spellings of a game's values count as equal. IsSameUrl and ComputeCacheKey both
 * build on NormalizeUrl, and Orientation() on NormalizeOrientation, so a change to either of these
 * two also affects comparisons, names of stored files or the screen.
 */
#include "game/webgames/entries/WebGameEntry.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/object/Describe.h"
#include "engine/view/Screen.h"

namespace rvx {

using namespace engine;

DESCRIBE(WebGameEntry)
{
    FIELDS(gameId, title, url, scope, webVersion, packageManifestUrl, bundledWebVersion, bundledPackageManifestPath,
           loadUrlDirectly, preferredOrientation, cacheKey, minAppVersion)
}

ScreenOrientation WebGameEntry::Orientation() const
{
    const std::string_view preferred = NormalizeOrientation(preferredOrientation);
    // Unknown and empty values have already become portrait.
    return preferred == PreferredOrientationLandscape ? ScreenOrientation::LandscapeLeft
           : preferred == PreferredOrientationAny     ? ScreenOrientation::AutoRotation
                                                      : ScreenOrientation::Portrait;
}

/// A key from the list is only kept if it is a plain name, because other names could lead out of the folder of the
/// files.
const std::string& WebGameEntry::GetCacheKey()
{
    // The computed key is kept in the entry, so later changes to the id or address don't change
    // it.
    if (!IsPlainName(cacheKey))
        cacheKey = ComputeCacheKey(gameId, url);
    return cacheKey;
}

std::string WebGameEntry::NormalizeUrl(std::string_view text)
{
    std::string normal;
    if (std::optional<Uri> address = Uri::Parse(text)) {
        address->fragment.reset();
        normal = address->Text();
    } else {
        normal = Trim(text);
    }
    // If nothing but slashes is left, find_last_not_of returns npos, and npos + 1 is 0, so the
    // text becomes empty. An address ending in "play//#top" ends in "play" afterwards.
    normal.resize(normal.find_last_not_of('/') + 1);
    return normal;
}

bool WebGameEntry::IsSameUrl(std::string_view one, std::string_view other)
{
    return EqualsIgnoreCase(NormalizeUrl(one), NormalizeUrl(other));
}

// The "|" keeps pairs such as "ab", "c" and "a", "bc" apart. With another formula, files stored
// under computed names would no longer be found.
std::string WebGameEntry::ComputeCacheKey(std::string_view gameId, std::string_view url)
{
    return Sha1Hex(std::string(gameId) + "|" + NormalizeUrl(url));
}

std::string_view WebGameEntry::NormalizeOrientation(std::string_view value)
{
    const std::string wanted = ToLower(Trim(value));
    // Returns the constant and not `wanted`, because the view would otherwise point to text that
    // is gone after the return.
    for (const std::string_view known : {PreferredOrientationLandscape, PreferredOrientationAny})
        if (wanted == known)
            return known;
    return PreferredOrientationPortrait;
}

} // namespace rvx

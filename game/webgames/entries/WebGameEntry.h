/// One web game of the catalogue, or the portal that lists them. Whoever compares games, addresses or orientations, or
/// names the place of a game's files, does it by the rules here.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class Describer;
enum class ScreenOrientation;
} // namespace engine

namespace rvx {

struct WebGameEntry {
    void Describe(engine::Describer&);

    static constexpr std::string_view PreferredOrientationPortrait = "portrait";
    static constexpr std::string_view PreferredOrientationLandscape = "landscape";
    static constexpr std::string_view PreferredOrientationAny = "any"; ///< fills a window of any shape

    std::string gameId, title, url, scope;
    int64_t webVersion = 0;
    std::string packageManifestUrl; ///< of the package that makes it playable without a network
    int64_t bundledWebVersion = 0;  ///< of the package that was delivered with the program
    std::string bundledPackageManifestPath;
    bool loadUrlDirectly = false;
    std::string preferredOrientation{PreferredOrientationPortrait};
    std::string cacheKey;
    std::string minAppVersion;

    bool IsValid() const { return !gameId.empty() && !url.empty(); }
    bool HasPackageManifest() const { return !packageManifestUrl.empty(); }
    bool HasBundledPackage() const { return bundledWebVersion >= 1 && !bundledPackageManifestPath.empty(); }
    engine::ScreenOrientation Orientation() const;
    /// The plain name under which everything of this game is filed. Filled once.
    const std::string& GetCacheKey();

    /// Two addresses of one page become the same text, up to the case of letters.
    static std::string NormalizeUrl(std::string_view text);
    static bool IsSameUrl(std::string_view one, std::string_view other);
    static std::string ComputeCacheKey(std::string_view gameId, std::string_view url);
    static std::string_view NormalizeOrientation(std::string_view value);
};

} // namespace rvx

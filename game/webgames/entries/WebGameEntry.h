/// One web game of the list, or the portal. Also defines how games, addresses and orientations are compared, and under
/// which name a game's files are stored.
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
    std::string packageManifestUrl; ///< of the package with which the game works without a network
    int64_t bundledWebVersion = 0;  ///< of the package that is delivered with the program
    std::string bundledPackageManifestPath;
    bool loadUrlDirectly = false;
    std::string preferredOrientation{PreferredOrientationPortrait};
    std::string cacheKey;
    std::string minAppVersion;

    bool IsValid() const { return !gameId.empty() && !url.empty(); }
    bool HasPackageManifest() const { return !packageManifestUrl.empty(); }
    bool HasBundledPackage() const { return bundledWebVersion >= 1 && !bundledPackageManifestPath.empty(); }
    engine::ScreenOrientation Orientation() const;
    /// Returns the name under which the files of this game are stored. If the entry has no valid one, computes it on
    /// the first call.
    const std::string& GetCacheKey();

    /// Removes the fragment and the slashes at the end, so that different spellings of an address become the same text.
    /// Upper and lower case stay different.
    static std::string NormalizeUrl(std::string_view text);
    static bool IsSameUrl(std::string_view one, std::string_view other);
    static std::string ComputeCacheKey(std::string_view gameId, std::string_view url);
    static std::string_view NormalizeOrientation(std::string_view value);
};

} // namespace rvx

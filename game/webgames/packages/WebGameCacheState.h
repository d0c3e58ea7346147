/// The state of a web game's offline copy on this device.
#pragma once

#include "game/webgames/entries/WebGameEntry.h"

#include <cstdint>
#include <string>

namespace rvx {

/// Stored as numbers, so their order must not change.
enum class WebGameCacheStatus { Unknown, NotDownloaded, Downloading, Ready, Stale, Error };

struct WebGameCacheState {
    void Describe(engine::Describer&);

    static WebGameCacheState CreateFrom(WebGameEntry& entry);
    static int64_t NowUnixMs();

    std::string gameId, url, cacheKey;
    int64_t webVersion = 0;
    WebGameCacheStatus status = WebGameCacheStatus::Unknown;
    bool offlineReady = false;                            ///< this version can be played without a network
    int64_t lastOpenedAtUnixMs = 0, lastWarmAtUnixMs = 0; ///< `lastWarmAtUnixMs`: when it last became ready
    int64_t estimatedSizeBytes = 0;
    std::string lastErrorCode, lastErrorMessage;

    /// Returns true if the game has a new address or a new version.
    bool NeedsRefresh(const WebGameEntry& entry) const;
    void Touch() { lastOpenedAtUnixMs = NowUnixMs(); }
    void MarkStale(int64_t newVersion);
    void MarkPreparing();
    void MarkReady(int64_t sizeBytes, int64_t version);
    void MarkError(const std::string& code, const std::string& message);
};

} // namespace rvx

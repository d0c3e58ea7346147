/*
 * Keeps the record of one game's offline copy: its version, whether it can be played offline and
 * what last went wrong. CreateFrom starts a record from a catalogue entry, NeedsRefresh compares
 * it with a later entry, and the Mark methods move it from state to state. They set status and
 * offlineReady together, and leave offlineReady true only with Ready.
 */
#include "game/webgames/packages/WebGameCacheState.h"

#include "engine/base/Dates.h"
#include "engine/object/Describe.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(WebGameCacheStatus, Unknown, NotDownloaded, Downloading, Ready, Stale, Error)

DESCRIBE(WebGameCacheState)
{
    FIELDS(gameId, url, cacheKey, webVersion, status, offlineReady, lastOpenedAtUnixMs, lastWarmAtUnixMs,
           estimatedSizeBytes, lastErrorCode, lastErrorMessage)
}

int64_t WebGameCacheState::NowUnixMs() { return UtcNow().UnixMilliseconds(); }

WebGameCacheState WebGameCacheState::CreateFrom(WebGameEntry& entry)
{
    // Fields that aren't named here keep their defaults, so a new record isn't ready and has size
    // 0.
    return {.gameId = entry.gameId,
            .url = entry.url,
            .cacheKey = entry.GetCacheKey(),
            .webVersion = entry.webVersion,
            .status = WebGameCacheStatus::NotDownloaded,
            .lastOpenedAtUnixMs = NowUnixMs()};
}

bool WebGameCacheState::NeedsRefresh(const WebGameEntry& entry) const
{
    return webVersion != entry.webVersion || !WebGameEntry::IsSameUrl(url, entry.url);
}

void WebGameCacheState::MarkStale(int64_t newVersion)
{
    // Once the new version is recorded, NeedsRefresh sees no difference to an entry with that
    // version. Only the status still tells that the copy is old.
    status = WebGameCacheStatus::Stale;
    offlineReady = false;
    webVersion = newVersion;
}

void WebGameCacheState::MarkPreparing()
{
    status = WebGameCacheStatus::Downloading;
    offlineReady = false;
    lastErrorCode = lastErrorMessage = "";
}

void WebGameCacheState::MarkReady(int64_t sizeBytes, int64_t version)
{
    status = WebGameCacheStatus::Ready;
    offlineReady = true;
    webVersion = version;
    estimatedSizeBytes = sizeBytes;
    lastWarmAtUnixMs = NowUnixMs();
    lastErrorCode = lastErrorMessage = "";
}

/// Limits the length of a text, because pages can write any, and the settings with these texts are read at each start.
static std::string Shortened(const std::string& text)
{
    constexpr size_t Longest = 300;
    // If byte 300 is the last byte of a character that began at 298, the end moves back to 298.
    size_t end = std::min(text.size(), Longest);
    while (end > 0 && end < text.size() && (text[end] & 0xC0) == 0x80) // inside a character
        --end;
    return text.substr(0, end);
}

void WebGameCacheState::MarkError(const std::string& code, const std::string& message)
{
    status = WebGameCacheStatus::Error;
    offlineReady = false;
    lastErrorCode = Shortened(code);
    lastErrorMessage = Shortened(message);
}

} // namespace rvx

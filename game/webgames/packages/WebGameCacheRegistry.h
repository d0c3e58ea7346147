/// The stored states of all web games that this device has seen. Each change stores the states of all games, so only
/// one registry may make changes at a time: a second one would undo them.
#pragma once

#include "game/webgames/packages/WebGameCacheState.h"

#include <memory>
#include <optional>
#include <vector>

namespace rvx {

class WebGameCacheRegistry {
public:
    using State = std::shared_ptr<const WebGameCacheState>; ///< null for a game without id or address

    WebGameCacheRegistry(); ///< reads the stored states

    /// Returns the state of a game. If the game has a new address or a new version, marks it as stale.
    State GetOrCreate(const std::shared_ptr<WebGameEntry>& entry);
    State MarkPreparing(const std::shared_ptr<WebGameEntry>& entry);
    /// If no version is given, uses that of the entry.
    State MarkReady(const std::shared_ptr<WebGameEntry>& entry, int64_t estimatedSizeBytes,
                    std::optional<int64_t> version = {});
    State MarkError(const std::shared_ptr<WebGameEntry>& entry, const std::string& code, const std::string& message);

    void ForgetInstalls(); ///< afterwards no game counts as playable without a network

    /// Returns the cache keys of all games that have been ready at some time.
    std::vector<std::string> UsedCacheKeys() const;
    /// Returns the id of the game that has used this key, or "" if there is none.
    std::string GameOf(const std::string& cacheKey) const;

private:
    using Own = std::shared_ptr<WebGameCacheState>;

    Own Find(const std::string& cacheKey) const;
    Own Obtain(const std::shared_ptr<WebGameEntry>& entry);
    template<class F> State Change(const std::shared_ptr<WebGameEntry>& entry, F change);
    void Save() const;

    std::vector<Own> states; ///< in the order in which the games were first seen
};

} // namespace rvx

/// The states of all web games that this device has seen. Every change is among the stored settings at once, so there
/// is one registry at a time.
#pragma once

#include "game/webgames/packages/WebGameCacheState.h"

#include <memory>
#include <optional>
#include <vector>

namespace rvx {

class WebGameCacheRegistry {
public:
    using State = std::shared_ptr<const WebGameCacheState>; ///< none for a game without id or address

    WebGameCacheRegistry(); ///< with what is stored

    /// A game that has moved, or has a new version, becomes stale.
    State GetOrCreate(const std::shared_ptr<WebGameEntry>& entry);
    State MarkPreparing(const std::shared_ptr<WebGameEntry>& entry);
    /// Without a version it is the entry's.
    State MarkReady(const std::shared_ptr<WebGameEntry>& entry, int64_t estimatedSizeBytes,
                    std::optional<int64_t> version = {});
    State MarkError(const std::shared_ptr<WebGameEntry>& entry, const std::string& code, const std::string& message);

    void ForgetInstalls(); ///< no game can be played without a network any more

    /// Of all games that have been ready at some time.
    std::vector<std::string> UsedCacheKeys() const;
    /// The game that has used this key; "" when none has.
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

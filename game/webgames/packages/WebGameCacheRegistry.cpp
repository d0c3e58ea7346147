/*
 * Keeps one state per web game, found by its cache key, and stores them all together as JSON in
 * the settings. The constructor reads them once; afterwards the copy in memory is what counts. The
 * Mark methods pass their change to Change, which gets the state from Obtain, alters it and saves.
 * Callers receive pointers to the live states: they can't alter them, but they see later changes.
 */
#include "game/webgames/packages/WebGameCacheRegistry.h"

#include "engine/object/Describe.h"
#include "game/data/OwnKeys.h"
#include "game/webgames/StoredList.h"

#include <algorithm>

namespace rvx {

using namespace engine;

namespace {

// The stored form of the list, used for both reading and writing.
struct WebGameCacheStateCollection {
    void Describe(Describer&);
    std::vector<std::shared_ptr<WebGameCacheState>> states;
};

} // namespace

DESCRIBE(WebGameCacheStateCollection) { FIELDS(states) }

WebGameCacheRegistry::WebGameCacheRegistry()
{
    for (const Own& state : ReadStored<WebGameCacheStateCollection>(WebGameStatesKey).states) {
        // Find reads the key of each state without a null test, so empty entries must not get into
        // `states`. The next Save removes them from the settings as well.
        if (!state || state->cacheKey.empty())
            continue;
        // If a key is stored twice, the later state wins but takes the place of the earlier one:
        // A1, B, A2 becomes A2, B.
        if (const Own known = Find(state->cacheKey))
            *known = *state;
        else
            states.push_back(state);
    }
}

WebGameCacheRegistry::Own WebGameCacheRegistry::Find(const std::string& cacheKey) const
{
    const auto found = std::ranges::find(states, cacheKey, [](const Own& state) { return state->cacheKey; });
    return found == states.end() ? nullptr : *found;
}

std::vector<std::string> WebGameCacheRegistry::UsedCacheKeys() const
{
    std::vector<std::string> keys;
    for (const Own& state : states)
        if (state->lastWarmAtUnixMs > 0)
            keys.push_back(state->cacheKey);
    return keys;
}

std::string WebGameCacheRegistry::GameOf(const std::string& cacheKey) const
{
    const Own state = Find(cacheKey);
    return state ? state->gameId : "";
}

/// Changes the settings only in memory, because pages report often. The next save of the settings writes them to the
/// disk.
void WebGameCacheRegistry::Save() const
{
    StoredSettings().SetText(WebGameStatesKey, ToJson(WebGameCacheStateCollection{states}));
}

// Returns null for a missing or invalid entry. A current state is returned as it is; only a new or
// outdated one causes a save.
WebGameCacheRegistry::Own WebGameCacheRegistry::Obtain(const std::shared_ptr<WebGameEntry>& entry)
{
    if (!entry || !entry->IsValid())
        return nullptr;
    Own state = Find(entry->GetCacheKey());
    if (state && !state->NeedsRefresh(*entry))
        return state;
    if (state) {
        // Alters the existing object instead of replacing it, so pointers that were handed out
        // earlier stay connected to the game.
        state->MarkStale(entry->webVersion);
        state->url = entry->url;
    } else {
        state = states.emplace_back(std::make_shared<WebGameCacheState>(WebGameCacheState::CreateFrom(*entry)));
    }
    Save();
    return state;
}

// Runs `change` only if Obtain finds or creates a state. The functions passed in may therefore use
// `entry` without a null test. Obtain may have saved already, but the second save is needed to
// store the change itself.
template<class F>
WebGameCacheRegistry::State WebGameCacheRegistry::Change(const std::shared_ptr<WebGameEntry>& entry, F change)
{
    const Own state = Obtain(entry);
    if (state) {
        state->Touch();
        change(*state);
        Save();
    }
    return state;
}

void WebGameCacheRegistry::ForgetInstalls()
{
    // Each state is given its own version again, so the known version number is kept.
    for (const Own& state : states)
        state->MarkStale(state->webVersion);
    Save();
}

WebGameCacheRegistry::State WebGameCacheRegistry::GetOrCreate(const std::shared_ptr<WebGameEntry>& entry)
{
    return Obtain(entry);
}

WebGameCacheRegistry::State WebGameCacheRegistry::MarkPreparing(const std::shared_ptr<WebGameEntry>& entry)
{
    return Change(entry, [](WebGameCacheState& state) { state.MarkPreparing(); });
}

WebGameCacheRegistry::State WebGameCacheRegistry::MarkReady(const std::shared_ptr<WebGameEntry>& entry,
                                                            int64_t estimatedSizeBytes, std::optional<int64_t> version)
{
    return Change(entry, [&](WebGameCacheState& state) {
        // If the entry names version 7 but version 5 was installed, the caller passes 5, and 5 is
        // recorded.
        state.MarkReady(estimatedSizeBytes, version.value_or(entry->webVersion));
        state.url = entry->url;
    });
}

WebGameCacheRegistry::State WebGameCacheRegistry::MarkError(const std::shared_ptr<WebGameEntry>& entry,
                                                            const std::string& code, const std::string& message)
{
    return Change(entry, [&](WebGameCacheState& state) { state.MarkError(code, message); });
}

} // namespace rvx

/// Links that start the game, or that it receives while it runs. The newest link is kept until a screen takes it.
#pragma once

#include "engine/object/Event.h"
#include "game/core/Singleton.h"

#include <map>
#include <optional>
#include <string>

namespace rvx {

class AppLinkPayload {
public:
    /// Returns nothing if the text isn't an absolute URL.
    static std::optional<AppLinkPayload> ParseUrl(const std::string& link);

    std::string Url; ///< as it was received
    std::string Scheme, Host;
    std::string Path;                         ///< still escaped
    std::map<std::string, std::string> Query; ///< if a name occurs several times, its last value

    bool HasQueryKey(const std::string& key) const { return !key.empty() && Query.contains(key); }
    std::string GetQueryValue(const std::string& key, const std::string& fallback) const;
};

class AppLinkService : public OldestSingleton<AppLinkService> {
public:
    void Describe(engine::Describer&);

    static inline engine::Event<const AppLinkPayload&> AppLinkReceived;

    static bool HasPendingPayload() { return pendingPayload.has_value(); }
    static const std::optional<AppLinkPayload>& LastPayload() { return lastPayload; }
    /// Returns the pending link without removing it.
    static std::optional<AppLinkPayload> TryGetPendingPayload() { return pendingPayload; }
    static std::optional<AppLinkPayload> TryConsumePendingPayload() { return std::exchange(pendingPayload, {}); }
    static void ClearPendingPayload() { pendingPayload.reset(); }

    void OnCreated() override;

private:
    static void HandleLink(const std::string& link, std::string_view source);

    static inline std::optional<AppLinkPayload> pendingPayload, lastPayload;
};

} // namespace rvx

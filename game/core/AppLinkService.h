/// Links that open the game, or reach it while it runs. The newest one waits until a screen takes it.
#pragma once

#include "engine/object/Event.h"
#include "game/core/Singleton.h"

#include <map>
#include <optional>
#include <string>

namespace rvx {

class AppLinkPayload {
public:
    /// Nothing for texts that are no absolute address.
    static std::optional<AppLinkPayload> ParseUrl(const std::string& link);

    std::string Url; ///< as it came
    std::string Scheme, Host;
    std::string Path;                         ///< escaped
    std::map<std::string, std::string> Query; ///< of equal names the last one

    bool HasQueryKey(const std::string& key) const { return !key.empty() && Query.contains(key); }
    std::string GetQueryValue(const std::string& key, const std::string& fallback) const;
};

class AppLinkService : public OldestSingleton<AppLinkService> {
public:
    void Describe(engine::Describer&);

    static inline engine::Event<const AppLinkPayload&> AppLinkReceived;

    static bool HasPendingPayload() { return pendingPayload.has_value(); }
    static const std::optional<AppLinkPayload>& LastPayload() { return lastPayload; }
    /// Leaves it waiting.
    static std::optional<AppLinkPayload> TryGetPendingPayload() { return pendingPayload; }
    static std::optional<AppLinkPayload> TryConsumePendingPayload() { return std::exchange(pendingPayload, {}); }
    static void ClearPendingPayload() { pendingPayload.reset(); }

    void OnCreated() override;

private:
    static void HandleLink(const std::string& link, std::string_view source);

    static inline std::optional<AppLinkPayload> pendingPayload, lastPayload;
};

} // namespace rvx

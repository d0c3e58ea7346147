/// What a page and the game tell each other, as text. A page asks by going to the address
/// "zovra://bridge?data={requestId, action, payload}"; answers and events reach it as scripts.
#pragma once

#include "engine/base/Json.h"

#include <map>
#include <string>
#include <string_view>
#include <variant>

namespace rvx {

struct WebGameBridgeRequest {
    engine::Json requestId; ///< a text, or null; chosen by the page
    std::string action;
    engine::Json payload; ///< an object, or null
};

struct IgnoreCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};

/// Of equal keys the last one counts.
std::map<std::string, std::string, IgnoreCase> ParseQuery(std::string_view query);

/// What is wrong with a request that can't be read, as the page is told.
struct UnreadableRequest {
    engine::Json requestId = nullptr;
    std::string action = "bridge";
    std::string message;
};
std::variant<WebGameBridgeRequest, UnreadableRequest> ReadRequest(std::string_view data);

engine::Json SuccessMessage(const engine::Json& requestId, std::string_view action, const engine::Json& payload);
engine::Json ErrorMessage(const engine::Json& requestId, std::string_view action, std::string_view code,
                          std::string_view message);
engine::Json EventMessage(std::string_view name, const engine::Json& payload);
/// Gives the message to the page: to its end of the bridge, and as the event "zovra-bridge-message".
std::string BuildMessageScript(const engine::Json& message);

/// The page's end of the bridge: `__zovraBridge.call(action, payload)` gives a promise. Changes nothing in a page that
/// has one.
std::string BuildRuntimeScript(std::string_view platform);

} // namespace rvx

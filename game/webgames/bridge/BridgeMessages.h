/// Reads and writes the messages between a page and the game. To send a request, a page opens the address
/// "zovra://bridge?data={requestId, action, payload}". Answers and events are sent to it as scripts.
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

/// If a key occurs several times, the last value counts.
std::map<std::string, std::string, IgnoreCase> ParseQuery(std::string_view query);

/// The error that a page gets if its request can't be read.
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
/// Returns a script that passes the message to the page's side of the bridge, and raises the event
/// "zovra-bridge-message".
std::string BuildMessageScript(const engine::Json& message);

/// Returns the script that creates the page's side of the bridge. There, `__zovraBridge.call(action, payload)` returns
/// a promise. If the page already has a bridge, the script changes nothing.
std::string BuildRuntimeScript(std::string_view platform);

} // namespace rvx

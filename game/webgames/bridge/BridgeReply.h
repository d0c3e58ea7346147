/// How the services of the bridge read the payload of a request, and answer it.
#pragma once

#include "engine/base/Json.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace rvx {

/// A service calls one of these functions, once, on the main thread: at once or in a later frame. If the page has been
/// left, it may call neither.
struct BridgeReply {
    std::function<void(const engine::Json& payload)> onSuccess;
    std::function<void(std::string_view code, std::string_view message)> onError;
};

engine::Json BridgeRecord(std::initializer_list<std::pair<std::string_view, engine::Json>> members);

// These read values of a payload and convert them if needed: "7" to a number, 7 to a text. They return nothing if the
// value is missing or null. If it can't be converted, they throw, and the page gets an error.
std::optional<std::string> ReadText(const engine::Json& value);
std::optional<int> ReadInt(const engine::Json& value);
std::optional<int64_t> ReadInt64(const engine::Json& value);
std::optional<bool> ReadBool(const engine::Json& value);

/// Converts any value to a text: lists and objects to JSON, null to "".
std::string TextForm(const engine::Json& value, int indent = 0);
/// Returns true for 7, but not for 7.0.
bool IsWhole(const engine::Json& value);

} // namespace rvx

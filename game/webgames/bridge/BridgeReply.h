/// How the services of the bridge take a request's payload, and answer it.
#pragma once

#include "engine/base/Json.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace rvx {

/// A service calls exactly one of them, once, on the main thread: at once or in a later frame.
struct BridgeReply {
    std::function<void(const engine::Json& payload)> onSuccess;
    std::function<void(std::string_view code, std::string_view message)> onError;
};

engine::Json BridgeRecord(std::initializer_list<std::pair<std::string_view, engine::Json>> members);

// Values of a payload, taken leniently: "7" is a number, 7 a text. None for what is absent or null. What can't be
// taken so is thrown as an error: the queue logs it, and the page hears nothing.
std::optional<std::string> ReadText(const engine::Json& value);
std::optional<int> ReadInt(const engine::Json& value);
std::optional<int64_t> ReadInt64(const engine::Json& value);
std::optional<bool> ReadBool(const engine::Json& value);

/// The same for any value: lists and objects as JSON, "" for none.
std::string TextForm(const engine::Json& value, int indent = 0);
/// 7, but not 7.0
bool IsWhole(const engine::Json& value);

} // namespace rvx

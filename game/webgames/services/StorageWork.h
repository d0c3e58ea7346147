/// Functions that are used by both the reads and the writes of WebGameStorage.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"

#include <variant>

namespace rvx {

enum class StorageEncoding { Utf8, Base64 };
/// Returns nothing if the encoding is unknown. The page has then got an error.
std::optional<StorageEncoding> ReadEncoding(const engine::Json& payload, const BridgeReply& reply);
std::string_view NameOf(StorageEncoding encoding);

struct BridgeFailure {
    std::string code, message;
};
using StorageResult = std::variant<engine::Json, BridgeFailure>;

/// Runs `work` in the background, and answers the page with its result.
void RunOnWorker(const BridgeReply& reply, std::function<StorageResult()> work);

/// Returns the time at which the file was last changed, in the form that pages get, or "" if it can't be read.
std::string ModifiedAtUtc(const std::string& path);

} // namespace rvx

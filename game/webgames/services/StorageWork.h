/// What the reads and writes of WebGameStorage share.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"

#include <variant>

namespace rvx {

enum class StorageEncoding { Utf8, Base64 };
/// None when it has answered already.
std::optional<StorageEncoding> ReadEncoding(const engine::Json& payload, const BridgeReply& reply);
std::string_view NameOf(StorageEncoding encoding);

struct BridgeFailure {
    std::string code, message;
};
using StorageResult = std::variant<engine::Json, BridgeFailure>;

/// Does the work in the background, and answers with its result.
void RunOnWorker(const BridgeReply& reply, std::function<StorageResult()> work);

/// When the file was changed last, as pages read it.
std::string ModifiedAtUtc(const std::string& path);

} // namespace rvx

/// Hands a file of a web game to the player, who says where it shall lie.
#pragma once

#include "game/webgames/services/WebGameStorage.h"

namespace rvx {

class BridgeFileExportHandler {
public:
    explicit BridgeFileExportHandler(const WebGameStorage& storage) : storage(storage) {}

    static bool IsSupported();
    /// A text that comes with the file goes to the clipboard.
    void ShareStorageFile(const engine::Json& payload, const BridgeReply& reply) const;

    static constexpr int64_t MaxBytes = 32 << 20;

private:
    const WebGameStorage& storage;
};

} // namespace rvx

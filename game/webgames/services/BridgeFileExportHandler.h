/// Saves a file of a web game where the player wants it.
#pragma once

#include "game/webgames/services/WebGameStorage.h"

namespace rvx {

class BridgeFileExportHandler {
public:
    explicit BridgeFileExportHandler(const WebGameStorage& storage) : storage(storage) {}

    static bool IsSupported();
    /// If the payload also has a text, copies it to the clipboard once the player has chosen a place for the file.
    void ShareStorageFile(const engine::Json& payload, const BridgeReply& reply) const;

    static constexpr int64_t MaxBytes = 32 << 20;

private:
    const WebGameStorage& storage;
};

} // namespace rvx

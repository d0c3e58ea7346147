/// The files that web games store: saves, drawings, and what they are going to export. Each game has a folder of its
/// own, and its paths can't lead out of it. The files are read and written in the background.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"
#include "game/webgames/entries/WebGameEntry.h"

#include <optional>

namespace rvx {

class WebGameStorage {
public:
    static constexpr int64_t MaxTransferBytes = 4 << 20; ///< in one request
    static constexpr int DefaultChunkLength = 512 << 10;
    /// The limit for all files of one game. If a write would exceed it, the page gets an error and the files stay as
    /// they are.
    static inline int64_t mostBytes = 256 << 20;

    /// Later requests use the folder of this game. Null stands for pages that aren't in the list of games.
    void SetActiveGame(const WebGameEntry* entry);

    using Json = engine::Json;
    void ReadStorageFile(const Json& payload, const BridgeReply& reply) const;
    void ReadStorageFileChunk(const Json& payload, const BridgeReply& reply) const;
    void QueryStorageFile(const Json& payload, const BridgeReply& reply) const;
    void DeleteStorageFile(const Json& payload, const BridgeReply& reply) const;
    void WriteStorageFile(const Json& payload, const BridgeReply& reply) const;
    void WriteStorageFileChunk(const Json& payload, const BridgeReply& reply) const;

    /// Reads a file that is to be saved outside of the game's folder. If it has more than `maxBytes`, the page gets an
    /// error.
    using ExportReply = std::function<void(const std::string& path, std::string bytes)>;
    void ReadFileForExport(const Json& payload, int64_t maxBytes, ExportReply onSuccess,
                           const BridgeReply& reply) const;

private:
    struct Place {
        std::string relativePath; ///< as the page wrote it
        std::string absolutePath;
        std::string root; ///< the game's folder
    };
    struct Writing;

    // These return nothing if the page has got an error.
    std::optional<Place> TryResolvePath(const Json& payload, const BridgeReply& reply) const;
    std::optional<Place> FindFile(const Json& payload, const BridgeReply& reply) const;
    std::optional<Writing> ReadWriting(const Json& payload, const char* withoutContent, const BridgeReply& reply) const;

    std::string gameFolder = "default";
};

} // namespace rvx

/// Files that web games keep: saves, drawings, what they will export. Each game has a folder of its own, and its paths
/// never lead out of it. The work is done in the background.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"
#include "game/webgames/entries/WebGameEntry.h"

#include <optional>

namespace rvx {

class WebGameStorage {
public:
    static constexpr int64_t MaxTransferBytes = 4 << 20; ///< of one request
    static constexpr int DefaultChunkLength = 512 << 10;
    /// Of one game, in all. A page that has more than enough gets an error, and its files stay.
    static inline int64_t mostBytes = 256 << 20;

    /// Later requests use the folder of this game; null stands for pages that are no game of the catalogue.
    void SetActiveGame(const WebGameEntry* entry);

    using Json = engine::Json;
    void ReadStorageFile(const Json& payload, const BridgeReply& reply) const;
    void ReadStorageFileChunk(const Json& payload, const BridgeReply& reply) const;
    void QueryStorageFile(const Json& payload, const BridgeReply& reply) const;
    void DeleteStorageFile(const Json& payload, const BridgeReply& reply) const;
    void WriteStorageFile(const Json& payload, const BridgeReply& reply) const;
    void WriteStorageFileChunk(const Json& payload, const BridgeReply& reply) const;

    /// A file for the world outside: at most so many bytes.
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

    // None when they have answered already.
    std::optional<Place> TryResolvePath(const Json& payload, const BridgeReply& reply) const;
    std::optional<Place> FindFile(const Json& payload, const BridgeReply& reply) const;
    std::optional<Writing> ReadWriting(const Json& payload, const char* withoutContent, const BridgeReply& reply) const;

    std::string gameFolder = "default";
};

} // namespace rvx

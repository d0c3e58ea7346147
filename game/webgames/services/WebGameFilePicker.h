/// Lets the player choose a file for a page. The page gets it in one piece, or reads several pieces from a copy, which
/// later changes of the file don't affect. The page isn't told in which folder the file lies.
#pragma once

#include "engine/object/Routine.h"
#include "game/webgames/bridge/BridgeReply.h"

#include <map>
#include <memory>

namespace rvx {

class WebGameFilePicker {
public:
    ~WebGameFilePicker() { Dispose(); }

    using Json = engine::Json;
    void PickFile(const Json& payload, const BridgeReply& reply);
    void PickFileStart(const Json& payload, const BridgeReply& reply);
    void PickFileChunk(const std::string& sessionId, int offset, int length, const BridgeReply& reply) const;
    void PickFileClose(const std::string& sessionId, const BridgeReply& reply);

    /// Ends all sessions and pending choices, because their page is gone.
    void Dispose();

    static constexpr int DefaultMaxBytes = 4 << 20;
    static constexpr int DefaultChunkSize = 256 << 10, LargestChunkSize = 512 << 10;
    static constexpr float LongestChoice = 180; ///< seconds

private:
    struct PickSession {
        std::string sessionId;
        std::string fileName;
        std::string mimeType;
        int64_t size = 0;
        int chunkSize = DefaultChunkSize;
        std::string path; ///< of the file to read, mostly a copy that is deleted with the session
    };
    struct Pick;

    static engine::Routine WaitForPickResult(std::shared_ptr<WebGameFilePicker*> picker, Pick pick);
    void Ask(const Json& payload, std::optional<int> maxBytes, const BridgeReply& reply);
    static PickSession DescribeFile(const Pick& pick, const std::string& chosen);
    static void AnswerWhole(const PickSession& file, int maxBytes, const BridgeReply& reply);
    void Open(PickSession session, const BridgeReply& reply);
    static void Read(const PickSession& session, int offset, int length, const BridgeReply& reply);
    void Close(const std::string& sessionId);

    std::map<std::string, PickSession> sessions;
    /// Pending choices keep a copy of this pointer. It contains null once their page is gone.
    std::shared_ptr<WebGameFilePicker*> self = std::make_shared<WebGameFilePicker*>(this);
};

} // namespace rvx

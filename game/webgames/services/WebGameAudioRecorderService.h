/// Records the microphone for a page, one recording at a time. The page gets the sound in one piece, and the file is
/// deleted.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"
#include "game/webgames/services/RecordingSession.h"

#include <map>

namespace rvx {

class WebGameAudioRecorderService {
public:
    ~WebGameAudioRecorderService() { Dispose(); }

    void StartRecording(const engine::Json& payload, const BridgeReply& reply);
    void StopRecording(const std::string& sessionId, const BridgeReply& reply);
    void CancelRecording(const std::string& sessionId, const BridgeReply& reply);
    void GetRecordingStatus(const std::string& sessionId, const BridgeReply& reply);
    /// Sets the page that asks from now on, because each page needs its own permission.
    void SetPage(std::string name) { page = std::move(name); }
    /// Ends the recordings of a page that has been left, and ignores a later answer to its question.
    void ForgetPage();
    /// Like ForgetPage, but no recording can be started afterwards.
    void Dispose();

private:
    void BeginRecording(const engine::Json& payload, const BridgeReply& reply);
    RecordingSession* TryGetSession(const std::string& sessionId, const BridgeReply& reply);
    void RemoveSession(const std::string& sessionId);

    std::string page;
    std::map<std::string, RecordingSession> sessions;
    bool permissionRequestPending = false;
    bool disposed = false;
    /// Pending questions keep a copy of this pointer. It contains null once their page has been left.
    std::shared_ptr<WebGameAudioRecorderService*> self = std::make_shared<WebGameAudioRecorderService*>(this);
};

} // namespace rvx

/// Records the microphone for a page, one recording at a time. The sound goes to the page as a whole, and nothing of it
/// stays.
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
    /// Who asks from now on: what the player has allowed holds for one page.
    void SetPage(std::string name) { page = std::move(name); }
    /// Ends what a page has left behind that is gone.
    void ForgetPage();
    /// For good: nothing is recorded any more.
    void Dispose();

private:
    void BeginRecording(const engine::Json& payload, const BridgeReply& reply);
    RecordingSession* TryGetSession(const std::string& sessionId, const BridgeReply& reply);
    void RemoveSession(const std::string& sessionId);

    std::string page;
    std::map<std::string, RecordingSession> sessions;
    bool permissionRequestPending = false;
    bool disposed = false;
    /// For an answer of the player that comes later: null when nobody waits for it any more.
    std::shared_ptr<WebGameAudioRecorderService*> self = std::make_shared<WebGameAudioRecorderService*>(this);
};

} // namespace rvx

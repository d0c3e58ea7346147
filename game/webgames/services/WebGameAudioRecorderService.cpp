/*
 * Takes a recording from the microphone question to the sound that the page gets as Base64 text.
 * StartRecording asks for permission if the page has none yet, and BeginRecording then puts the
 * running session into `sessions`, where the other requests find it by its id. RemoveSession is
 * the one way out of that map, and it also deletes the file. The answer to a question reaches the
 * service through `self`, which ForgetPage replaces, so it can't start a recording for a page that
 * was left.
 */
#include "game/webgames/services/WebGameAudioRecorderService.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "game/data/DebugLog.h"
#include "game/webgames/services/MicrophonePermission.h"

namespace rvx {

using namespace engine;

static constexpr size_t SmallestRecording = 256; ///< bytes

// Can run twice, since the destructor calls it too. The second time there are no sessions left.
void WebGameAudioRecorderService::Dispose()
{
    disposed = true;
    ForgetPage();
}

// Puts null into the old pointer, which a waiting question still holds, and gives later questions
// a new one. So an old answer can't clear the pending flag of a new page's question.
void WebGameAudioRecorderService::ForgetPage()
{
    *std::exchange(self, std::make_shared<WebGameAudioRecorderService*>(this)) = nullptr;
    permissionRequestPending = false;
    while (!sessions.empty())
        RemoveSession(sessions.begin()->first);
}

void WebGameAudioRecorderService::StartRecording(const Json& payload, const BridgeReply& reply)
{
    if (disposed)
        return reply.onError("RECORDER_DISPOSED", "Audio recorder is no longer available.");
    // The flag is needed besides the map, because no session exists while the player is still
    // being asked.
    if (permissionRequestPending || !sessions.empty())
        return reply.onError("RECORDER_BUSY", "Another recording request is already active.");
    if (MicrophonePermission::IsGranted(page)) {
        LogInfo("[KtqBridge] startRecording: the microphone is allowed, recording begins");
        return BeginRecording(payload, reply);
    }
    LogInfo("[KtqBridge] startRecording: asking for the microphone");
    permissionRequestPending = true;
    // Captures the shared pointer instead of `this`, because the service may be gone when the
    // player answers.
    MicrophonePermission::Request(page, [service = self, payload, reply](MicrophonePermission::Answer answer) {
        if (*service)
            (*service)->permissionRequestPending = false;
        if (answer == MicrophonePermission::Answer::Granted) {
            LogInfo("[KtqBridge] startRecording: the microphone was allowed");
            if (*service)
                (*service)->BeginRecording(payload, reply);
        } else if (answer == MicrophonePermission::Answer::Denied) {
            LogError("[KtqBridge] startRecording: the microphone was refused");
            reply.onError("PERMISSION_DENIED", "Microphone permission was denied.");
        } else {
            LogError("[KtqBridge] startRecording: the microphone was refused for good");
            reply.onError("PERMISSION_DENIED", "Microphone permission was denied permanently.");
        }
    });
}

void WebGameAudioRecorderService::BeginRecording(const Json& payload, const BridgeReply& reply)
{
    const RecordingSettings wish = RecordingSettings::Read(payload);
    Result<RecordingSession> session = RecordingSession::Create(wish);
    if (!session) {
        DebugLog::LogWarning("WebGameAudioRecorderService failed to start recording: {}", session.Message());
        return reply.onError("RECORDER_FAILED", session.Message());
    }
    // The answer and the id are taken before the session is moved into the map, which can empty
    // its strings.
    const Json answer = BridgeRecord({{"sessionId", session->sessionId},
                                      {"audioCodec", session->audioCodec},
                                      {"mimeType", session->mimeType},
                                      {"fileExtension", session->fileExtension},
                                      {"sampleRate", wish.sampleRate},
                                      {"bitRate", wish.bitRate},
                                      {"channels", wish.channels},
                                      {"maxDurationMs", wish.maxDurationMs}});
    const std::string sessionId = session->sessionId;
    sessions.emplace(sessionId, std::move(*session));
    reply.onSuccess(answer);
}

RecordingSession* WebGameAudioRecorderService::TryGetSession(const std::string& sessionId, const BridgeReply& reply)
{
    const auto found = sessions.find(sessionId);
    if (found != sessions.end())
        return &found->second;
    reply.onError("INVALID_SESSION", "Recording session was not found.");
    return nullptr;
}

// Unknown ids are ignored. The extracted node keeps its key alive until the end, which matters
// because ForgetPage passes a reference to the key inside the map.
void WebGameAudioRecorderService::RemoveSession(const std::string& sessionId)
{
    const auto session = sessions.extract(sessionId);
    if (session.empty())
        return;
    // The recorder is released first, so that it isn't still recording into the file that is
    // deleted next.
    session.mapped().recorder.reset();
    if (Outcome deleted = DeleteFile(session.mapped().filePath); !deleted)
        DebugLog::LogWarning("Failed to delete recording file: {}", deleted.Message());
}

void WebGameAudioRecorderService::StopRecording(const std::string& sessionId, const BridgeReply& reply)
{
    RecordingSession* session = TryGetSession(sessionId, reply);
    if (!session)
        return;
    // Read before Stop, because the duration runs up to the current time and would include the
    // time that stopping takes.
    const int durationMs = session->DurationMs();
    if (Outcome stopped = session->Stop(); !stopped)
        LogWarning("[KtqBridge] the recording can't be stopped, it may have ended by itself: {}", stopped.Message());
    session->recorder.reset(); // if Stop has failed, no file is left
    const std::string path = session->filePath;
    const bool isThere = FileExists(path);
    // A missing file gives empty text instead of a read error, so that it gets its own message
    // below.
    const Result<std::string> bytes = isThere ? ReadFile(path) : std::string();
    Json answer = BridgeRecord({{"sessionId", sessionId},
                                {"durationMs", durationMs},
                                {"size", bytes ? int(bytes->size()) : 0},
                                {"audioCodec", session->audioCodec},
                                {"mimeType", session->mimeType},
                                {"fileExtension", session->fileExtension}});
    // From here on `session` is invalid, which is why the answer was filled before. Removing it
    // ahead of the checks lets the page start a new recording even after an error.
    RemoveSession(sessionId);
    if (!isThere) {
        LogError("[KtqBridge] stopRecording: there is no file {}", path);
        return reply.onError("STOP_FAILED", "Recording file was not produced.");
    }
    if (!bytes) {
        LogError("[KtqBridge] stopRecording FAILED: {}", bytes.Message());
        return reply.onError("STOP_FAILED", bytes.Message());
    }
    // A file of 255 bytes is refused, one of 256 is sent.
    if (bytes->size() < SmallestRecording) {
        LogError("[KtqBridge] stopRecording: a file of {} bytes counts as damaged", bytes->size());
        return reply.onError("STOP_FAILED", "Recording was too short or corrupted.");
    }
    LogInfo("[KtqBridge] stopRecording OK: {} bytes, {}ms", bytes->size(), durationMs);
    answer.Set("audioBase64", EncodeBase64(*bytes));
    reply.onSuccess(answer);
}

// Succeeds for an unknown id too, so cancelling twice does no harm.
void WebGameAudioRecorderService::CancelRecording(const std::string& sessionId, const BridgeReply& reply)
{
    if (sessionId.empty())
        return reply.onError("INVALID_REQUEST", "sessionId is required.");
    RemoveSession(sessionId);
    reply.onSuccess(BridgeRecord({{"sessionId", sessionId}, {"cancelled", true}}));
}

void WebGameAudioRecorderService::GetRecordingStatus(const std::string& sessionId, const BridgeReply& reply)
{
    if (const RecordingSession* session = TryGetSession(sessionId, reply))
        reply.onSuccess(BridgeRecord({{"sessionId", sessionId},
                                      {"isRecording", session->isRecording},
                                      {"durationMs", session->isRecording ? session->DurationMs() : 0}}));
}

} // namespace rvx

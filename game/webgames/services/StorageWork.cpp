/*
 * Reads the encoding that a page asks for, and keeps storage work off the main thread. RunOnWorker
 * does the work in the background and queues the answer for the main thread, so the page's reply
 * is called there.
 */
#include "game/webgames/services/StorageWork.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/base/Workers.h"
#include "game/core/MainThreadDispatcher.h"

namespace rvx {

using namespace engine;

std::optional<StorageEncoding> ReadEncoding(const Json& payload, const BridgeReply& reply)
{
    const std::string word = ToLower(Trim(ReadText(payload["encoding"]).value_or("")));
    // A missing encoding also means utf8.
    if (word.empty() || word == "utf8")
        return StorageEncoding::Utf8;
    if (word == "base64")
        return StorageEncoding::Base64;
    reply.onError("UNSUPPORTED_ENCODING", "Supported encodings are utf8 and base64.");
    return {};
}

std::string_view NameOf(StorageEncoding encoding) { return encoding == StorageEncoding::Utf8 ? "utf8" : "base64"; }

void RunOnWorker(const BridgeReply& reply, std::function<StorageResult()> work)
{
    MainThreadDispatcher& mainThread = MainThreadDispatcher::Instance();
    RunInBackground([&mainThread, reply, work = std::move(work)]() -> Outcome {
        // `work()` runs while the capture of the inner lambda is made, so still on the worker. The
        // main thread only gets the finished result.
        mainThread.Enqueue([reply, result = work()] {
            if (const auto* failure = std::get_if<BridgeFailure>(&result))
                reply.onError(failure->code, failure->message);
            else
                reply.onSuccess(std::get<Json>(result));
        });
        return Done{};
    });
}

std::string ModifiedAtUtc(const std::string& path)
{
    const Result<DateTime> time = FileTime(path);
    return time ? time->Write(DateForm::Utc) : "";
}

} // namespace rvx

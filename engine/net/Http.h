/// Sends requests to servers. Files that belong to the game or were downloaded are requested in the same way, with
/// "file://" and "jar:file://".
///
///     auto call = SendHttp({.url = address});
///     co_await call; // or look at call->Progress() in every frame
///     if (call->Result() == HttpResult::Success)
///         Use(call->Text());
///
/// Requests run on other threads, so that a slow server never delays a frame, saving or the end of the program. Answers
/// become visible at the start of a frame. Dropping the last reference to a call cancels its request.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Routine.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class HttpResult : uint8_t {
    Running,
    Refused,      ///< not sent: an invalid request, or one without HTTPS to another machine. Set at once
    Cancelled,    ///< by HttpCall::Cancel
    NoConnection, ///< no answer, an incomplete one, or one that is too large
    ErrorStatus,  ///< 400 or more; Bytes returns what the server wrote
    Unusable,     ///< a complete answer that could not be decoded or stored
    Success,
};

struct HttpHeader {
    std::string name, value;
};

/// A part of "multipart/form-data".
struct HttpFormPart {
    std::string name, bytes;
    std::string fileName, type; ///< may be empty
};

/// Turns the answer into an object of another kind. Called on any thread.
using HttpDecoder = std::function<Result<std::shared_ptr<void>>(std::string_view bytes)>;

/// Checks the complete answer before it replaces its file. If the check fails, the old file stays. Called on any
/// thread.
using HttpFileCheck = std::function<Outcome(const std::string& path)>;

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    /// Sent in this order. If there are others than Content-Type, such as a token, the request fails when its server
    /// redirects it to another one.
    std::vector<HttpHeader> headers;
    std::string body;               ///< may be sent with any method
    std::vector<HttpFormPart> form; ///< replaces the body

    std::string file; ///< a successful answer replaces this file, and isn't kept in memory
    HttpFileCheck checkFile;
    HttpDecoder decode; ///< for answers in memory: AsTexture, AsClip (Decoders.h)

    int64_t mostBytes = 256 << 20;
    int connectSeconds = 15;
    int stallSeconds = 60; ///< without traffic in either direction; the whole request has no time limit
};

struct HttpTransfer;

class HttpCall : public Operation {
public:
    explicit HttpCall(std::shared_ptr<HttpTransfer> transfer);
    ~HttpCall() override { Cancel(); }

    bool IsDone() const override { return Result() != HttpResult::Running; }
    HttpResult Result() const;
    float Progress() const; ///< 0 to 1; includes sending if there is something to send
    void Cancel();

    // Empty before the call is done:
    int Status() const; ///< 0 if no server has answered
    const std::string& Bytes() const;
    std::string Text() const;
    const std::string& Problem() const; ///< an error message for people, without the address
    /// Returns the object that the request's decoder has made.
    template<class T> std::shared_ptr<T> Get() const { return std::static_pointer_cast<T>(Decoded()); }

private:
    std::shared_ptr<void> Decoded() const;

    std::shared_ptr<HttpTransfer> transfer;
    bool isCancelled = false;
};
using HttpCallRef = std::shared_ptr<HttpCall>;

HttpCallRef SendHttp(HttpRequest request);

/// Sets a file with certificates that later requests trust instead of the system's. "" restores the system's. Needed
/// for a server whose certificate the system doesn't know.
void TrustCertificates(std::string file);

} // namespace engine

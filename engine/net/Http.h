/// Requests to servers. Delivered and downloaded files are asked for in the same way, by "file://" and "jar:file://".
///
///     auto call = SendHttp({.url = address});
///     co_await call; // or look at call->Progress() in every frame
///     if (call->Result() == HttpResult::Success)
///         Use(call->Text());
///
/// Everything waits on a thread of its own: no server, however slow, holds up a frame, a save or the program's end.
/// Answers become visible at the start of a frame. Dropping the last reference cancels the request.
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
    Refused,      ///< never sent: a broken address, or neither HTTPS nor this machine. Known at once
    Cancelled,    ///< by our own side
    NoConnection, ///< no answer, only a part of one, or more than is allowed
    ErrorStatus,  ///< 400 or more; what the server wrote is there
    Unusable,     ///< a whole answer that could not be decoded or stored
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

/// Makes the answer into a thing of another kind, on any thread.
using HttpDecoder = std::function<Result<std::shared_ptr<void>>(std::string_view bytes)>;

/// Looks at the whole answer before it takes its file's place, on any thread: what fails leaves the old file.
using HttpFileCheck = std::function<Outcome(const std::string& path)>;

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::vector<HttpHeader> headers; ///< sent in this order
    std::string body;                ///< with any method
    std::vector<HttpFormPart> form;  ///< in place of the body

    std::string file; ///< a good answer replaces this file as a whole, and is not kept in memory
    HttpFileCheck checkFile;
    HttpDecoder decode; ///< for answers in memory: AsTexture, AsClip (Decoders.h)

    int64_t mostBytes = 256 << 20;
    int connectSeconds = 15;
    int stallSeconds = 60; ///< without a byte in either direction. There is no limit for the whole
};

struct HttpTransfer;

class HttpCall : public Operation {
public:
    explicit HttpCall(std::shared_ptr<HttpTransfer> transfer);
    ~HttpCall() override { Cancel(); }

    bool IsDone() const override { return Result() != HttpResult::Running; }
    HttpResult Result() const;
    float Progress() const; ///< 0 to 1; of both ways when something is sent
    void Cancel();

    // When done:
    int Status() const; ///< 0 when no server has answered
    const std::string& Bytes() const;
    std::string Text() const;
    const std::string& Problem() const; ///< for people; holds no address
    /// What the request's decoder has made.
    template<class T> std::shared_ptr<T> Get() const { return std::static_pointer_cast<T>(Decoded()); }

private:
    std::shared_ptr<void> Decoded() const;

    std::shared_ptr<HttpTransfer> transfer;
    bool isCancelled = false;
};
using HttpCallRef = std::shared_ptr<HttpCall>;

HttpCallRef SendHttp(HttpRequest request);

/// Certificates to trust in place of the system's, for requests from now on; "" for the system's. A server of one's own
/// needs it.
void TrustCertificates(std::string file);

} // namespace engine

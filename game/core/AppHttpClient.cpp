/*
 * Runs HTTP requests as routines that their caller steps. Get reports progress until the call is
 * done, while SendJson, which Post and Put use, waits for the call without reporting any. Both
 * turn the outcome into a Response or a Failure at the end, and both share the size limit and the
 * patience for stalled connections.
 */
#include "game/core/AppHttpClient.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

std::string AppHttpClient::Response::Text() const { return DecodeText(data); }

/// The largest answer that is accepted. Lists of records are smaller.
static constexpr int64_t MostBytes = 16 << 20;

/// Returns the last part of the path. Only this part may be logged.
static std::string NameOf(const std::string& url)
{
    // The query and fragment are cut off first, since they may contain a slash themselves:
    // "a/b?next=/c" must give "b", not "c".
    const std::string path = url.substr(0, url.find_first_of("?#"));
    // Without a slash, find_last_of returns npos, and npos + 1 wraps around to 0, so the whole
    // text is returned.
    return path.substr(path.find_last_of('/') + 1);
}

// The size is 1 as long as only the "?" is there, so the first pair gets no "&": a=1 and b=2 give
// "?a=1&b=2". An empty list gives "?" alone.
static std::string WriteQueries(const AppHttpClient::Queries& queries)
{
    std::string text = "?";
    for (const auto& [name, value] : queries)
        text += (text.size() > 1 ? "&" : "") + name + "=" + EscapeUri(value);
    return text;
}

Routine AppHttpClient::Get(std::string url, Headers headers, std::optional<Queries> queries)
{
    // Taken before the queries are added and the URL is moved into the request, because the
    // messages below still need it.
    const std::string name = NameOf(url);
    DebugLog::Log("AppHttpClient :: get {}", name);
    if (queries)
        url += WriteQueries(*queries);
    const HttpCallRef call = SendHttp(
        {.url = std::move(url), .headers = std::move(headers), .mostBytes = MostBytes, .stallSeconds = patience});
    // A refused call ends here, before any progress is yielded.
    if (call->Result() == HttpResult::Refused) {
        DebugLog::LogWarning("AppHttpClient :: {}: {}", name, call->Problem());
        co_yield Failure{"Insecure connection not allowed. Use HTTPS url: " + name};
        co_return;
    }
    while (!call->IsDone())
        co_yield ProgressValue(call->Progress());
    if (call->Result() == HttpResult::Success)
        co_yield Response{call->Bytes(), call->Status()};
    else if (call->Result() == HttpResult::ErrorStatus)
        co_yield Failure{"Protocol error, checking url again!!!"};
    else
        co_yield Failure{"Connection error!!!"};
}

Routine AppHttpClient::SendJson(std::string method, std::string url, std::string json, Headers headers)
{
    // Remembered now, because the method is moved into the request and the failure text below
    // depends on it.
    const bool isPost = method == "POST";
    if (isPost) {
        DebugLog::Log("AppHttpClient :: post {}", NameOf(url));
        // Removes the caller's own content type in any capitalization, so that the header isn't
        // sent twice.
        std::erase_if(headers, [](const HttpHeader& header) { return ToLower(header.name) == "content-type"; });
        headers.push_back({"Content-Type", "application/json"});
    }
    const HttpCallRef call = SendHttp({.url = std::move(url),
                                       .method = std::move(method),
                                       .headers = std::move(headers),
                                       .body = std::move(json),
                                       .mostBytes = MostBytes,
                                       .stallSeconds = patience});
    while (!call->IsDone()) // a loop, because the routine may be stepped by other code
        co_await call;
    // An error status counts as an answer here, so callers must check the status themselves. Get
    // yields a Failure instead.
    if (call->Result() == HttpResult::Success || call->Result() == HttpResult::ErrorStatus)
        co_yield Response{call->Bytes(), call->Status()};
    else
        co_yield Failure{isPost ? "Connection error!!!" : "Connection error"};
}

} // namespace rvx

/// Sends requests to the game's servers, as routines. Each routine yields exactly one result: a Response or a Failure.
/// Before it, GET yields a ProgressValue in each step.
///
///     Routine request = AppHttpClient::Get(address);
///     while (request.Step())
///         if (auto* response = request.Current().As<AppHttpClient::Response>())
///             Use(response->Text());
///
/// Only the last part of a URL's path is logged, because the rest may contain tokens or texts that players have typed.
#pragma once

#include "engine/net/Http.h"
#include "engine/object/RecordJson.h"
#include "game/core/ProgressValue.h"

#include <optional>

namespace rvx::AppHttpClient {

struct Response {
    std::string data;
    int status; ///< 400 or more: the server has refused a POST or PUT. A refused GET is a Failure instead
    std::string Text() const;
};

struct Failure {
    std::string message;
};

using Headers = std::vector<engine::HttpHeader>;
/// Sent in this order. Names are sent unchanged, values are escaped.
using Queries = std::vector<std::pair<std::string, std::string>>;

/// Seconds without a byte in either direction after which a request fails.
inline int patience = 30;

engine::Routine Get(std::string url, Headers headers = {}, std::optional<Queries> queries = {});

engine::Routine SendJson(std::string method, std::string url, std::string json, Headers headers);
template<class T> engine::Routine Post(std::string url, const T& data, Headers headers = {})
{
    return SendJson("POST", std::move(url), engine::ToJson(data, 4), std::move(headers));
}
template<class T> engine::Routine Put(std::string url, const T& data, Headers headers = {})
{
    return SendJson("PUT", std::move(url), engine::ToJson(data, 4), std::move(headers));
}

} // namespace rvx::AppHttpClient

/// Requests of the game's services, as routines for others to run or to step. Each hands over exactly one outcome, a
/// Response or a Failure; before it GET hands over a ProgressValue in every step.
///
///     Routine request = AppHttpClient::Get(address);
///     while (request.Step())
///         if (auto* response = request.Current().As<AppHttpClient::Response>())
///             Use(response->Text());
///
/// Addresses, tokens and what players have typed stay out of the log: it gets the last word of a path only.
#pragma once

#include "engine/net/Http.h"
#include "engine/object/RecordJson.h"
#include "game/core/ProgressValue.h"

#include <optional>

namespace rvx::AppHttpClient {

struct Response {
    std::string data;
    int status; ///< 400 or more: the server has refused a POST or PUT. A refused GET is a failure
    std::string Text() const;
};

struct Failure {
    std::string message;
};

using Headers = std::vector<engine::HttpHeader>;
/// Sent in this order. Names go out as they are, values escaped.
using Queries = std::vector<std::pair<std::string, std::string>>;

/// Seconds without a byte in either direction, after which a request has failed.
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

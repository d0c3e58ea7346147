/// Base of the services that ask a server for records. Each enters itself under an interface of its own and stands
/// among the services, so that a request outlives the screen that sent it:
///
///     void NewsService::Subscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed)
///     {
///         const Place place = Find("NEWS");
///         SendRequest(AppHttpClient::Post(place.url + "/subscribe", record, place.headers), onSuccess, onFailed);
///     }
#pragma once

#include "engine/object/Component.h"
#include "game/core/AppHttpClient.h"
#include "game/data/DebugLog.h"

#include <functional>

namespace rvx {

/// Which device asks: the first fields of many requests.
struct ExtendedRequest {
    ExtendedRequest();
    void Describe(engine::Describer&);
    AppHttpClient::Queries ToQueries() const;

    std::string deviceId, gamePackageId, os;
};

/// Also told by many answers: whether the server has done it.
struct GeneralResponse {
    void Describe(engine::Describer&);
    bool success = false;
};

/// For requests that remember their answers.
template<class TResponse> class ICachableRequest {
public:
    virtual ~ICachableRequest() = default;
    virtual bool HasCachedResponse() const = 0;
    virtual TResponse GetCachedResponse() const = 0;
    virtual void SaveResponse(const TResponse& response) = 0;
};

class RequestServiceBase : public engine::Component {
public:
    void Describe(engine::Describer&);

    template<class T> using OnSuccess = std::function<void(const T&)>;
    using OnFailed = std::function<void()>;

protected:
    /// Where a service is, and the header that opens it: "BACKUPURL" and "BACKUPKEY" of the configuration, by the name
    /// "BACKUP". Neither stands in the program, a scene or the log.
    struct Place {
        std::string url; ///< without "/" at its end
        AppHttpClient::Headers headers;
    };
    static Place Find(const std::string& name);

    /// Exactly one of the calls comes, in a later frame; none while the configuration allows no requests
    /// (IS_CALL_API_REQUEST), for then nothing is sent. An answer with an error status is a refusal: a record with
    /// "success" says so and tells why, without it the request has failed. So has one whose answer can't be read, or
    /// lacks the member that the record names as `Essential`.
    template<class TResponse>
    void SendRequest(engine::Routine request, OnSuccess<TResponse> onSuccess, OnFailed onFailed)
    {
        auto take = [onSuccess = std::move(onSuccess)](const AppHttpClient::Response& response) {
            const auto record = ReadRecord<TResponse>(response);
            if (record && onSuccess)
                onSuccess(*record);
            return record.has_value();
        };
        Send(std::move(request), std::move(take), std::move(onFailed));
    }

    /// A remembered answer comes at once, also while nothing may be sent.
    template<class TResponse>
    void SendRequest(std::shared_ptr<ICachableRequest<TResponse>> cachableRequest, engine::Routine request,
                     OnSuccess<TResponse> onSuccess, OnFailed onFailed)
    {
        if (onSuccess && cachableRequest->HasCachedResponse()) {
            const TResponse response = cachableRequest->GetCachedResponse();
            DebugLog::Log("LOAD RESPONSE FROM CACHE: {}", engine::ToJson(response, 4));
            return onSuccess(response);
        }
        OnSuccess<TResponse> keep = [cachableRequest, onSuccess = std::move(onSuccess)](const TResponse& response) {
            cachableRequest->SaveResponse(response);
            if (onSuccess)
                onSuccess(response);
        };
        SendRequest(std::move(request), std::move(keep), std::move(onFailed));
    }

private:
    template<class T> static std::optional<T> ReadRecord(const AppHttpClient::Response& response)
    {
        engine::Result<std::optional<T>> record = engine::FromJson<T>(response.Text());
        if (!record || !*record)
            return {};
        if constexpr (requires { T::Essential; })
            if (!Has(response, T::Essential))
                return {};
        if (response.status >= 400) {
            if constexpr (std::is_base_of_v<GeneralResponse, T>)
                (*record)->success = false;
            else
                return {};
        }
        return std::move(*record);
    }

    static bool Has(const AppHttpClient::Response& response, const char* member);

    using Take = std::function<bool(const AppHttpClient::Response&)>; ///< false: the answer is of no use
    void Send(engine::Routine request, Take take, OnFailed onFailed);
    engine::Routine Run(engine::Routine request, Take take, OnFailed onFailed);
};

} // namespace rvx

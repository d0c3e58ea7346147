/// Base class of the services that request records from a server. A service sets itself as `current` of its own
/// interface (ServerInterface.h). It belongs in `content/Services.template`, so that it is kept when the scene changes,
/// and a request goes on when the screen that sent it is closed:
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

/// The device that sends a request. Many requests begin with these fields.
struct ExtendedRequest {
    ExtendedRequest();
    void Describe(engine::Describer&);
    AppHttpClient::Queries ToQueries() const;

    std::string deviceId, gamePackageId, os;
};

/// The answer that tells whether the server has done what was requested. Many answers have this field.
struct GeneralResponse {
    void Describe(engine::Describer&);
    bool success = false;
};

/// Interface for requests that store their answers.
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
    /// The address of a service, and the header with its key. Find("BACKUP") reads them from "BACKUPURL" and
    /// "BACKUPKEY" of the configuration. They aren't written into the program, a scene or the log.
    struct Place {
        std::string url; ///< without "/" at its end
        AppHttpClient::Headers headers;
    };
    static Place Find(const std::string& name);

    /// Sends a request, and calls either `onSuccess` or `onFailed` in a later frame. If the configuration allows no
    /// requests (IS_CALL_API_REQUEST), sends nothing and calls neither.
    /// The request has failed if there is no answer, if it can't be read, or if it lacks the member that the record
    /// names as `Essential`. An error status is a failure, too, with one exception: if a POST is answered with a
    /// GeneralResponse, `onSuccess` gets it with `success` set to false, so that the caller can read the server's
    /// reason.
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

    /// If there is a stored answer, calls `onSuccess` with it at once, even if the configuration allows no requests.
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

    using Take = std::function<bool(const AppHttpClient::Response&)>; ///< returns false if the answer can't be used
    void Send(engine::Routine request, Take take, OnFailed onFailed);
    engine::Routine Run(engine::Routine request, Take take, OnFailed onFailed);
};

} // namespace rvx

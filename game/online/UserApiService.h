/// Sends requests to the support server: "SUPPORTURL" and "SUPPORTKEY" of the configuration.
#pragma once

#include "game/online/UserService.h"

namespace rvx {

// Joins the interface that screens call with the base class that runs the requests.
class UserApiService : public RequestServiceBase, public IUserApiService {
public:
    // Both base classes have a template of this name, so using it here without this line would be
    // ambiguous.
    template<class T> using OnSuccess = RequestServiceBase::OnSuccess<T>;
    using OnFailed = RequestServiceBase::OnFailed;

    void Describe(engine::Describer&);
    // From here on, callers reach this service through `IUserApiService::current`. If another one
    // is created, it takes over.
    void OnCreated() override { current = this; }

    void FollowUs(const FollowUsRequest& request, OnSuccess<FollowUsResponse> onSuccess, OnFailed onFailed) override;
    void Subscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed) override;
    void GetUserInformation(OnSuccess<GetUserInformationResponse> onSuccess, OnFailed onFailed) override;
    void Unsubscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed) override;
    void SendFeedback(const SendFeedbackRequest& request, OnSuccess<SendFeedbackResponse> onSuccess,
                      OnFailed onFailed) override;

private:
    // `path` has to begin with "/", as the address has none at its end. `TResponse` is deduced
    // from the type of `onSuccess`, so a bare lambda can't be passed.
    template<class TRequest, class TResponse>
    void Post(const char* path, const TRequest& request, OnSuccess<TResponse> onSuccess, OnFailed onFailed)
    {
        const Place place = Find("SUPPORT");
        SendRequest(AppHttpClient::Post(place.url + path, request, place.headers), std::move(onSuccess),
                    std::move(onFailed));
    }
};

} // namespace rvx

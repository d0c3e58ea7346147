/*
 * Turns each call into one request to the support server. The calls that change or submit
 * something go through Post, with a record as the body. All of them hand their callbacks on to
 * SendRequest, which reads the answer and picks the callback.
 */
#include "game/online/UserApiService.h"

#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE(UserApiService) { BASES(RequestServiceBase) }

void UserApiService::FollowUs(const FollowUsRequest& request, OnSuccess<FollowUsResponse> onSuccess, OnFailed onFailed)
{
    Post("/follow-us", request, std::move(onSuccess), std::move(onFailed));
}

void UserApiService::Subscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed)
{
    Post("/subscribe", ExtendedRequest(), std::move(onSuccess), std::move(onFailed));
}

void UserApiService::Unsubscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed)
{
    Post("/unsubscribe", ExtendedRequest(), std::move(onSuccess), std::move(onFailed));
}

void UserApiService::SendFeedback(const SendFeedbackRequest& request, OnSuccess<SendFeedbackResponse> onSuccess,
                                  OnFailed onFailed)
{
    Post("/feedback", request, std::move(onSuccess), std::move(onFailed));
}

// Doesn't use Post, because this is a GET: the fields that identify the device travel in the query
// instead of a body.
void UserApiService::GetUserInformation(OnSuccess<GetUserInformationResponse> onSuccess, OnFailed onFailed)
{
    const Place place = Find("SUPPORT");
    SendRequest(AppHttpClient::Get(place.url + "/user-information", place.headers, ExtendedRequest().ToQueries()),
                std::move(onSuccess), std::move(onFailed));
}

} // namespace rvx

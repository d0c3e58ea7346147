/// What players tell the makers: an address for news, and feedback.
#pragma once

#include "game/online/RequestService.h"
#include "game/online/ServerInterface.h"

namespace rvx {

/// In the order of FeedbackType; its numbers are sent.
enum class FeedbackType { Others, Bug, NewFeature };

class Feedback {
public:
    Feedback(); ///< from this device
    void Describe(engine::Describer&);

    const std::string& Email() const { return email; }
    void SetEmail(std::string value) { email = std::move(value); }
    int Type() const { return type; }
    void SetType(int value) { type = value; }
    const std::string& Content() const { return content; }
    void SetContent(std::string value) { content = std::move(value); }

private:
    std::string userId;
    int type = 0;
    std::string gamePackageId;
    std::string email, content;
};

struct SendFeedbackRequest {
    void Describe(engine::Describer&);
    Feedback feedback;
};

struct FollowUsRequest : ExtendedRequest {
    void Describe(engine::Describer&);
    std::string email;
};

struct FollowUsResponse : GeneralResponse {
    void Describe(engine::Describer&);
    bool subscribed = false;
};

struct SendFeedbackResponse : GeneralResponse {
    void Describe(engine::Describer&);
    std::string id;
    std::string message; ///< why it was refused, in the server's words
};

/// What the server knows of this device.
struct GetUserInformationResponse {
    void Describe(engine::Describer&);
    std::string email;
    bool subscribed = false;
};

/// One of the two calls comes for each request, in a later frame.
class IUserApiService : public ServerInterface<IUserApiService> {
public:
    template<class T> using OnSuccess = RequestServiceBase::OnSuccess<T>;
    using OnFailed = RequestServiceBase::OnFailed;

    virtual void FollowUs(const FollowUsRequest& request, OnSuccess<FollowUsResponse> onSuccess, OnFailed onFailed) = 0;
    virtual void Subscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed) = 0;
    virtual void GetUserInformation(OnSuccess<GetUserInformationResponse> onSuccess, OnFailed onFailed) = 0;
    virtual void Unsubscribe(OnSuccess<GeneralResponse> onSuccess, OnFailed onFailed) = 0;
    virtual void SendFeedback(const SendFeedbackRequest& request, OnSuccess<SendFeedbackResponse> onSuccess,
                              OnFailed onFailed) = 0;
};

} // namespace rvx

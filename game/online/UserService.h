/// Sends messages from players to the developers: an email address for news, and feedback.
#pragma once

#include "game/online/RequestService.h"
#include "game/online/ServerInterface.h"

namespace rvx {

/// The kinds of feedback, in the order of the dialog's list. Their numbers are sent to the server.
enum class FeedbackType { Others, Bug, NewFeature };

class Feedback {
public:
    Feedback(); ///< fills in the ids of this device and of the game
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
    std::string message; ///< the server's reason if it was refused
};

/// The user data that the server has stored about this device.
struct GetUserInformationResponse {
    void Describe(engine::Describer&);
    std::string email;
    bool subscribed = false;
};

/// Each request calls either `onSuccess` or `onFailed`, in a later frame. If the configuration allows no requests,
/// calls neither.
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

/*
 * Lists the fields of the records that are exchanged with the support server. A record with BASES
 * includes the fields of its base too, so a FollowUsRequest carries the device's ids besides the
 * email address.
 */
#include "game/online/UserService.h"

#include "engine/app/Device.h"
#include "engine/object/Describe.h"

namespace rvx {

DESCRIBE_ENUM(FeedbackType, Others, Bug, NewFeature)
DESCRIBE(Feedback) { FIELDS(userId, type, gamePackageId, email, content) }
DESCRIBE(SendFeedbackRequest) { FIELDS(feedback) }
DESCRIBE(FollowUsRequest)
{
    BASES(ExtendedRequest)
    FIELDS(email)
}
DESCRIBE(FollowUsResponse)
{
    BASES(GeneralResponse)
    FIELDS(subscribed)
}
DESCRIBE(SendFeedbackResponse)
{
    BASES(GeneralResponse)
    FIELDS(id, message)
}
DESCRIBE(GetUserInformationResponse) { FIELDS(email, subscribed) }

Feedback::Feedback() : userId(engine::Device::Id()), gamePackageId(engine::Device::ApplicationId) {}

} // namespace rvx

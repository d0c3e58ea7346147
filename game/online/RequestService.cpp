/*
 * Runs requests to servers and sorts their outcomes into success and failure. Send wraps a request
 * in Run, which steps it and inspects each item it yields. A response goes to `take`, which reads
 * the record and calls `onSuccess`; an error or an unusable answer ends in `onFailed`.
 */
#include "game/online/RequestService.h"

#include "engine/app/Device.h"
#include "engine/app/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

DESCRIBE(ExtendedRequest) { FIELDS(deviceId, gamePackageId, os) }
DESCRIBE(GeneralResponse) { FIELDS(success) }
DESCRIBE(RequestServiceBase) {}

ExtendedRequest::ExtendedRequest() : deviceId(Device::Id()), gamePackageId(Device::ApplicationId), os("android") {}

AppHttpClient::Queries ExtendedRequest::ToQueries() const
{
    return {{"os", os}, {"deviceId", deviceId}, {"gamePackageId", gamePackageId}};
}

RequestServiceBase::Place RequestServiceBase::Find(const std::string& name)
{
    const RemoteValues& values = RemoteValues::Get();
    return {values.Value(name + "URL").value_or(""), {{"cloudToken", values.Value(name + "KEY").value_or("")}}};
}

// Looks into the JSON itself, because a plain field such as a bool can't tell a missing member
// from one that was sent as false.
bool RequestServiceBase::Has(const AppHttpClient::Response& response, const char* member)
{
    const Result<Json> answer = Json::Parse(response.Text());
    return answer && answer->Has(member);
}

void RequestServiceBase::Send(Routine request, Take take, OnFailed onFailed)
{
    if (GameConfig::IS_CALL_API_REQUEST >= 1)
        Start(this, Run(std::move(request), std::move(take), std::move(onFailed)));
}

// Takes its parameters by value, because they have to live in the coroutine after Send has
// returned.
Routine RequestServiceBase::Run(Routine request, Take take, OnFailed onFailed)
{
    while (request.Step()) {
        const Item step = request.Current();
        const AppHttpClient::Response* response = step.As<AppHttpClient::Response>();
        const AppHttpClient::Failure* error = step.As<AppHttpClient::Failure>();
        const bool isUseless = response && !take(*response);
        if (error)
            DebugLog::LogWarning("{}: {}", Name(), error->message);
        else if (isUseless)
            DebugLog::LogError("{}: the server's answer can't be used (status {})", Name(), response->status);
        // Leaves without stepping the request again, so `onFailed` is called at most once.
        if (error || isUseless) {
            co_await NextFrame(); // so that `onFailed` isn't called inside the caller's own call
            if (onFailed)
                onFailed();
            co_return;
        }
        // Passes on whatever the request waits for, so that its next step comes only after that
        // wait.
        co_yield step;
    }
}

} // namespace rvx

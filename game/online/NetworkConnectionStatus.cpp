/*
 * Adds up frame times while checking is on, and sends a request whenever the sum exceeds
 * `checkNetworkTime`. The timed check and checkNetwork both run Ask, but only the timed one passes
 * its answer to TakeAnswer, which counts the failures.
 */
#include "game/online/NetworkConnectionStatus.h"

#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"

namespace rvx {

using namespace engine;

DESCRIBE(NetworkConnectionStatus)
{
    FIELDS(checkNetworkURL, checkNetworkTime, checkNetworkCount, activeOnEnable)
    RUNTIME(isChecking, isConnected)
    CALLABLE(SetActive)
}

void NetworkConnectionStatus::OnFrame()
{
    if (!isChecking)
        return;
    currentTime += Time::Delta();
    if (currentTime <= checkNetworkTime)
        return;
    currentTime = 0;
    Start(this, Ask([this](bool isReached) { TakeAnswer(isReached); }));
}

void NetworkConnectionStatus::checkNetwork(std::function<void(bool)> onAnswer)
{
    Start(this, Ask(std::move(onAnswer)));
}

Routine NetworkConnectionStatus::Ask(std::function<void(bool)> onAnswer)
{
    const HttpCallRef call = SendHttp({.url = checkNetworkURL});
    co_await call;
    onAnswer(call->Result() == HttpResult::Success);
}

void NetworkConnectionStatus::TakeAnswer(bool isReached)
{
    // One success clears the count. With a `checkNetworkCount` of 3, two failures leave
    // `isConnected` true; the third makes it false and stops the timed requests.
    numberError = isReached ? 0 : numberError + 1;
    isConnected = numberError < checkNetworkCount;
    if (isConnected)
        return;
    LogWarning("CHECKED NETWORK ERROR");
    isChecking = false;
}

} // namespace rvx

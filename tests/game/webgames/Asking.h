/// Calls a service of the bridge, as a web page does.
#pragma once

#include "game/webgames/bridge/BridgeReply.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"

#include <chrono>
#include <gmock/gmock.h>
#include <thread>

using testing::HasSubstr;
using testing::StartsWith;

namespace test {

/// Waits for the answer and returns it: JSON, "CODE: message" for an error, or "thrown: ..." for an exception.
template<class Service> std::string Ask(Service service, const std::string& payload)
{
    auto answer = std::make_shared<std::string>();
    const rvx::BridgeReply reply{[answer](const engine::Json& json) { *answer += json.Write(); },
                                 [answer](std::string_view code, std::string_view message) {
                                     *answer += std::string(code) + ": " + std::string(message);
                                 }};
    try {
        service(*engine::Json::Parse(payload), reply);
    } catch (const std::exception& error) {
        return "thrown: " + std::string(error.what());
    }
    using Clock = std::chrono::steady_clock;
    for (const auto end = Clock::now() + std::chrono::seconds(20); answer->empty() && Clock::now() < end;) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return *answer;
}

} // namespace test

/*
 * Tests two users of the network against a local server: the query for the player's country, which
 * runs as a coroutine on a host object, and the periodic check of the connection. Both work over
 * frames and real time, so the tests change the server's mode and then run frames until a result
 * shows. The permission to send requests and the remote values are global, which is why the first
 * test resets them at its end.
 */
#include "game/online/GeoCountry.h"

#include "engine/app/RemoteValues.h"
#include "game/data/GameConfig.h"
#include "game/online/NetworkConnectionStatus.h"
#include "tests/engine/object/Probe.h"
#include "tests/server/TestServer.h"

#include <thread>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

struct Values : RemoteValues {
    explicit Values(std::string address) : address(std::move(address)) {}
    bool IsReady() const override { return true; }
    std::optional<std::string> Value(std::string_view key) const override
    {
        // Only the address of the country service is known. Any other key has no value.
        return key == "GEOCU" ? std::optional(address) : std::nullopt;
    }
    std::string address;
};

/// Runs frames until the condition holds, in real time because of the server.
template<class F> void WaitUntil(F holds)
{
    // Gives up after 500 rounds of 10 milliseconds, about five seconds, without reporting it.
    // Callers have to check the result themselves.
    for (int i = 0; i < 500 && !holds(); ++i) {
        Frames();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
}

using NetworkTest = WorldTest;

TEST_F(NetworkTest, TheCountryIsAskedOfItsService)
{
    TestServer server;
    RemoteValues::Start(std::make_unique<Values>(server.Address() + "/country"));
    Ref<Probe> host = CreateObject("host")->Add<Probe>();
    std::string answer;
    const auto ask = [&](int isAllowed, TestServer::Mode mode) {
        GameConfig::IS_CALL_API_REQUEST = isAllowed;
        server.SetMode(mode);
        answer.clear();
        Start(host, GeoCountry::GetCurrentGeoCountry(
                        [&](bool isKnown, const std::string& code) { answer += (isKnown ? "yes " : "no ") + code; }));
        WaitUntil([&] { return !answer.empty(); });
        return answer;
    };
    // Without permission the answer is still given, as unknown with an empty code. That is why the
    // expected text ends in a space.
    EXPECT_EQ(ask(0, TestServer::Mode::Well), "no ");
    EXPECT_EQ(ask(1, TestServer::Mode::Well), "yes VN");
    EXPECT_EQ(ask(1, TestServer::Mode::Error), "no ");
    // A page of HTML arrives as an answer, but it must not be taken for a country.
    EXPECT_EQ(ask(1, TestServer::Mode::Html), "no ");
    GameConfig::IS_CALL_API_REQUEST = 0;
    RemoteValues::Start();
}

TEST_F(NetworkTest, ThreeFailuresInARowMeanNoNetwork)
{
    TestServer server;
    Ref<NetworkConnectionStatus> network = CreateObject("network")->Add<NetworkConnectionStatus>();
    network->checkNetworkURL = server.Address() + "/config/remote.json";
    network->checkNetworkTime = 0.3f; // long enough for an answer before the next check
    network->SetActive(true);
    // Three requests show that the check repeats by itself while the network is fine.
    WaitUntil([&] { return server.Requests() > 2; });
    EXPECT_TRUE(network->isConnected);
    server.SetMode(TestServer::Mode::Error);
    WaitUntil([&] { return !network->isConnected; });
    EXPECT_FALSE(network->isConnected);
    // The periodic check ends once the network counts as lost, so the single check below is what
    // reaches the server again.
    EXPECT_FALSE(network->isChecking);
    // -1 means that there is no answer yet. The callback turns it into 0 or 1.
    int answer = -1;
    server.SetMode(TestServer::Mode::Well);
    network->checkNetwork([&](bool isReached) { answer = isReached; });
    WaitUntil([&] { return answer >= 0; });
    EXPECT_EQ(answer, 1);
    EXPECT_FALSE(network->isConnected) << "a single check must not change the state";
}

} // namespace

/// Connects the game to a test server, as if RVX_SERVER was set. Tests wait for the server in real time.
///
///     Online online;
///     IUserApiService::current->Subscribe(...);
///     EXPECT_TRUE(online.WaitUntil([&] { return isAnswered; }));
#pragma once

#include "engine/app/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "game/core/AppHttpClient.h"
#include "game/data/GameConfig.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"
#include "tests/server/TestServer.h"

#include <thread>

namespace test {

class Online {
public:
    Online() : server({.port = 0, .folder = folder.path, .certificate = nullptr})
    {
        rvx::AppHttpClient::patience = 1;
        rvx::GameConfig::IS_CALL_API_REQUEST = 1;
        Connect(server.Address());
    }
    ~Online()
    {
        rvx::AppHttpClient::patience = patience;
        engine::RemoteValues::Start(std::make_unique<NoValues>());
    }

    /// Makes all services of the game use this address.
    void Connect(const std::string& address)
    {
        const engine::HttpCallRef call = engine::SendHttp({.url = server.Address() + "/config/remote.json"});
        EXPECT_TRUE(WaitUntil([&] { return call->IsDone(); }));
        auto values = engine::Json::Parse(engine::Replace(call->Text(), server.Address(), address));
        EXPECT_TRUE(values);
        engine::RemoteValues::Start(std::make_unique<Values>(std::move(*values)));
    }

    template<class F> static bool WaitUntil(F holds)
    {
        for (int i = 0; i < 3000 && !holds(); ++i) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return holds();
    }

    TestFolder folder;
    TestServer server;

private:
    struct Values : engine::RemoteValues {
        explicit Values(engine::Json values) : values(std::move(values)) {}
        bool IsReady() const override { return true; }
        std::optional<std::string> Value(std::string_view key) const override
        {
            return values.Has(key) ? std::optional(values[key].AsText()) : std::nullopt;
        }
        engine::Json values;
    };
    /// No values, as before the start of the program. A later test may have no file of values.
    struct NoValues : engine::RemoteValues {
        bool IsReady() const override { return false; }
        std::optional<std::string> Value(std::string_view) const override { return {}; }
    };
    int patience = rvx::AppHttpClient::patience;
};

/// The ways in which a server fails at once. `Stalled` isn't one of them, because it is only noticed after a timeout.
constexpr TestServer::Mode Faults[] = {TestServer::Mode::Error, TestServer::Mode::Html, TestServer::Mode::Half,
                                       TestServer::Mode::Nothing, TestServer::Mode::TooMuch};

} // namespace test

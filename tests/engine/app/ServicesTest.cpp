/*
 * Checks that events are written as JSON lines to a file in the work folder, and that remote
 * values become ready from a local file, a server, or neither. The analytics test fixes the wall
 * clock and flushes by hand, so that the file's text can be compared as a whole. The fixture for
 * remote values writes config/remote.json, points Resources at its own folder and pumps frames
 * until loading is done. The order of the fetches matters in the server test, because values from
 * an earlier successful fetch must hold when the same server later fails.
 */
#include "engine/app/Analytics.h"
#include "engine/app/RemoteValues.h"
#include "engine/base/Dates.h"
#include "engine/base/Workers.h"
#include "engine/scene/Resources.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/scene/Parts.h"
#include "tests/server/TestServer.h"

#include <thread>

using namespace engine;
using namespace test;

TEST(Analytics, WritesALineForEachEventAndNeverFails)
{
    {
        const TestFolder others;
        Analytics::Flush(); // writes the events of earlier tests into a folder that is deleted at once
    }
    TestFolder folder;
    SetWallClock(DateTime::Parse("2030-01-02T03:04:05.0000000Z"));
    Analytics::Design("Song:\"x\"");
    Analytics::Start();
    Analytics::Progression(Analytics::Status::Fail, "week1", 7);
    Analytics::Design("Download", 1);
    Analytics::Resource(Analytics::Flow::Sink, "coin", 50, "character", "pip");
    Analytics::Flush();
    // This event comes after a flush, so the next flush must append to the file and not replace
    // it.
    Analytics::Ad("Show", "Interstitial", "admob", "");
    Analytics::Flush();
    SetWallClock({});

    Result<std::string> lines = ReadFile(GetFolders().work + "/analytics.jsonl");
    ASSERT_TRUE(lines);
    // The clock is fixed, so all lines begin with the same text up to the first comma. Removing it
    // leaves lines that start at "event".
    std::string stamp = lines->substr(0, lines->find(",") + 1);
    for (size_t at; (at = lines->find(stamp)) != std::string::npos;)
        lines->erase(at, stamp.size());
    EXPECT_EQ(*lines, R"("event":"design","id":"Song:\"x\""}
"event":"progression","status":"fail","id":"week1","score":7}
"event":"design","id":"Download","value":1}
"event":"resource","flow":"sink","currency":"coin","amount":50,"itemType":"character","itemId":"pip"}
"event":"ad","action":"Show","type":"Interstitial","network":"admob","placement":""}
)");

    LogLines log;
    // Nothing can be created below /proc, so the flush fails. It must only leave a line in the
    // log.
    SetFolders({"", "", "", "", "", "/proc/nowhere"});
    Analytics::Design("lost");
    Analytics::Flush();
    EXPECT_NE(log.Take().find("analytics: "), std::string::npos);
}

// Runs before main, so the entry is there when the first TestServer answers. The tests expect
// {server} to be replaced by the address of that server.
static const bool valueAdded = TestServer::Add({}, {{"TESTADDRESS", "{server}/a"}});

class RemoteValuesTest : public WorldTest {
protected:
    // Runs before the member folder is destroyed, so Resources doesn't keep pointing at a deleted
    // folder.
    ~RemoteValuesTest() override { Resources::SetFolder(GetFolders().data); }
    void Fetch(const char* file, bool asksServer = true)
    {
        if (file)
            ASSERT_TRUE(WriteFile(folder / "config/remote.json", file));
        Resources::SetFolder(folder.path);
        RemoteValues::Start(RemoteValues::Delivered(asksServer));
        // Values of an earlier fetch must not show through while a new one is under way.
        EXPECT_FALSE(RemoteValues::Get().IsReady());
        EXPECT_FALSE(RemoteValues::Get().Value("MAXHEL"));
        // Gives up after 1000 rounds, so that a load that never ends fails the test instead of
        // blocking it.
        for (int i = 0; i < 1000 && !RemoteValues::Get().IsReady(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            FinishAllWork();
            Frames();
        }
        EXPECT_TRUE(RemoteValues::Get().IsReady());
    }
    TestFolder folder;
};

TEST_F(RemoteValuesTest, BecomeReadyWhateverTheFileHolds)
{
    Fetch(R"({"MAXHEL": "5", "SPEED": 2.50, "MULTI_CONFIG": "{\"a\":1}"})");
    EXPECT_EQ(RemoteValues::Get().Value("MAXHEL"), "5");
    // Numbers keep the spelling of the file: 2.50 doesn't become 2.5.
    EXPECT_EQ(RemoteValues::Get().Value("SPEED"), "2.50");
    EXPECT_EQ(RemoteValues::Get().Value("MULTI_CONFIG"), "{\"a\":1}");
    EXPECT_FALSE(RemoteValues::Get().Value("other"));
    Fetch(R"({"MULTI_CONFIG": {"a": 1, "b": ["c"]}})");
    EXPECT_EQ(RemoteValues::Get().Value("MULTI_CONFIG"), R"({"a":1,"b":["c"]})")
        << "an object must be read as its JSON text";

    Fetch("{broken");
    EXPECT_FALSE(RemoteValues::Get().Value("MAXHEL"));
}

TEST_F(RemoteValuesTest, BecomeReadyWithoutAFile) { Fetch(nullptr); }

TEST_F(RemoteValuesTest, TheServersValuesWinAndHoldWhileItIsSilent)
{
    TestServer server, other;
    auto file = [](const TestServer& one) {
        return R"({"SERVER": ")" + one.Address() + R"(", "TESTADDRESS": "ours", "SPEED": 2})";
    };
    other.SetMode(TestServer::Mode::Error);
    Fetch(file(other).c_str());
    EXPECT_EQ(RemoteValues::Get().Value("TESTADDRESS"), "ours");
    Fetch(file(server).c_str());
    EXPECT_EQ(RemoteValues::Get().Value("TESTADDRESS"), server.Address() + "/a");
    EXPECT_EQ(RemoteValues::Get().Value("SPEED"), "2");
    EXPECT_FALSE(RemoteValues::Get().IsServerSilent());
    Fetch(file(server).c_str(), false);
    EXPECT_EQ(RemoteValues::Get().Value("TESTADDRESS"), "ours")
        << "values of the server must be ignored if it isn't asked";
    // The other server still answers with errors, so only values held from the first server could
    // replace "ours" here.
    Fetch(file(other).c_str());
    EXPECT_EQ(RemoteValues::Get().Value("TESTADDRESS"), "ours") << "values from another server must not be used";

    for (TestServer::Mode mode : {TestServer::Mode::Html, TestServer::Mode::Error, TestServer::Mode::Stalled}) {
        LogLines log;
        server.SetMode(mode);
        Fetch(file(server).c_str());
        EXPECT_EQ(RemoteValues::Get().Value("TESTADDRESS"), server.Address() + "/a");
        EXPECT_TRUE(RemoteValues::Get().IsServerSilent());
        std::string lines = log.Take();
        EXPECT_TRUE(lines.starts_with("The server's configuration: ")) << lines;
        // The log reports the failure but must not reveal the address.
        EXPECT_EQ(lines.find(server.Address()), std::string::npos);
    }
}

/*
 * Checks that queued requests run one at a time, each starting when the one before it calls its
 * Done, throws or times out. The fixture notes the order of starts as letters and keeps the Done
 * of unanswered requests, so that a test can answer them late or twice.
 */
#include "game/webgames/bridge/WebGameBridgeRequestQueue.h"
#include "tests/engine/object/Probe.h"

#include <chrono>
#include <thread>

using namespace rvx;

namespace {

class RequestQueueTest : public test::WorldTest {
protected:
    using Done = WebGameBridgeRequestQueue::Done;
    void Add(const std::string& name, bool answers)
    {
        queue.Enqueue([this, name, answers](const Done& done) {
            order += name;
            if (answers)
                done();
            else
                waiting.push_back(done);
        });
    }

    WebGameBridgeRequestQueue queue;
    std::string order;
    std::vector<Done> waiting;
};

} // namespace

TEST_F(RequestQueueTest, OneAfterTheOther)
{
    Add("a", false);
    queue.Enqueue([](const Done&) { throw std::runtime_error("broken"); });
    Add("b", false);
    Add("c", true);
    EXPECT_EQ(order, "a");
    waiting[0]();
    // The second call must do nothing. If it ended "b" too, "c" would already run.
    waiting[0]();
    EXPECT_EQ(order, "ab");
    waiting[1]();
    EXPECT_EQ(order, "abc");
}

TEST_F(RequestQueueTest, ThousandsThatWaitAreNoDanger)
{
    Add("", false);
    // If each answer started the next request by a nested call, this many would overflow the
    // stack.
    for (int i = 0; i < 200'000; ++i)
        Add("x", true);
    waiting[0]();
    EXPECT_EQ(order.size(), 200'000);
}

TEST_F(RequestQueueTest, ASlowOneDoesNotHoldUpTheOthersForEver)
{
    // The timeout is static, so it is put back below for other tests.
    const int usual = std::exchange(WebGameBridgeRequestQueue::RequestTimeoutMs, 20);
    Add("a", false);
    Add("b", false);
    for (int i = 0; i < 200 && order == "a"; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        test::Frames();
    }
    EXPECT_EQ(order, "ab");
    WebGameBridgeRequestQueue::RequestTimeoutMs = usual;
    Add("c", true);
    waiting[0](); // a late answer must not end the request of another
    EXPECT_EQ(order, "ab");
    // Drops "c" and stops waiting for "b", so "d" runs at once.
    queue.Clear();
    Add("d", true);
    EXPECT_EQ(order, "abd");
}

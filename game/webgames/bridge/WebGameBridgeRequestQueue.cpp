#include "game/webgames/bridge/WebGameBridgeRequestQueue.h"

#include "engine/base/Log.h"
#include "game/core/MainThreadDispatcher.h"

namespace rvx {

using namespace engine;

void WebGameBridgeRequestQueue::Enqueue(Work work)
{
    pending.push_back(std::move(work));
    RunNext();
}

void WebGameBridgeRequestQueue::Clear()
{
    pending.clear();
    running = 0;
    timeoutTimer.reset();
}

/// A loop instead of a recursion, because thousands of requests may be answered at once.
void WebGameBridgeRequestQueue::RunNext()
{
    if (isRunningNext)
        return;
    isRunningNext = true;
    const std::weak_ptr<char> queue = life;
    while (!queue.expired() && !running && !pending.empty()) {
        const Work work = std::move(pending.front());
        pending.pop_front();
        Begin(work);
    }
    if (!queue.expired())
        isRunningNext = false;
}

void WebGameBridgeRequestQueue::Begin(const Work& work)
{
    const int request = running = ++last;
    const std::weak_ptr<char> queue = life;
    const Done done = [this, queue, request] {
        if (!queue.expired())
            Complete(request);
    };
    try {
        work(done);
    } catch (const std::exception& error) {
        LogError("[KtqBridge] a request has thrown an exception: {}", error.what());
        done();
    }
    if (queue.expired() || running != request)
        return;
    auto onTimeout = [this, queue, request] {
        if (queue.expired() || running != request)
            return;
        LogWarning("[KtqBridge] a request has no answer after {} ms, so the next one starts", RequestTimeoutMs);
        Complete(request);
    };
    MainThreadDispatcher& mainThread = MainThreadDispatcher::Instance();
    timeoutTimer =
        std::make_unique<Timer>(RequestTimeoutMs / 1000.0, [&mainThread, onTimeout] { mainThread.Enqueue(onTimeout); });
}

void WebGameBridgeRequestQueue::Complete(int request)
{
    if (running != request)
        return;
    running = 0;
    timeoutTimer.reset();
    RunNext();
}

} // namespace rvx

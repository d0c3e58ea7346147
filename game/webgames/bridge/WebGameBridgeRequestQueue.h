/// Handles a page's requests one at a time, in the order in which they arrived. Only for the main thread.
#pragma once

#include "engine/base/Timer.h"

#include <deque>
#include <functional>
#include <memory>

namespace rvx {

class WebGameBridgeRequestQueue {
public:
    using Done = std::function<void()>;
    /// Handles a request, and calls `done` once it is answered. Further calls of `done` do nothing.
    using Work = std::function<void(Done done)>;

    /// Adds a request. If no other one is running, starts it at once.
    void Enqueue(Work work);
    /// Removes all pending requests, and no longer waits for the one that is running.
    void Clear();

    /// Milliseconds after which the next request starts, even if the current one isn't answered yet. Its answer is
    /// still sent later.
    static inline int RequestTimeoutMs = 30000;

private:
    void RunNext();
    void Begin(const Work& work);
    void Complete(int request);

    std::deque<Work> pending;
    std::unique_ptr<engine::Timer> timeoutTimer;
    int running = 0; ///< the number of the current request, or 0
    int last = 0;
    bool isRunningNext = false;
    /// for late calls, which check whether the queue still exists
    std::shared_ptr<char> life = std::make_shared<char>();
};

} // namespace rvx

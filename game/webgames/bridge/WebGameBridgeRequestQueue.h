/// Serves a page's requests one at a time, in the order in which they came. Main thread only.
#pragma once

#include "engine/base/Timer.h"

#include <deque>
#include <functional>
#include <memory>

namespace rvx {

class WebGameBridgeRequestQueue {
public:
    using Done = std::function<void()>;
    /// Calls `done` when its request is answered; more calls do nothing.
    using Work = std::function<void(Done done)>;

    /// Begins at once when nothing else runs.
    void Enqueue(Work work);
    /// Forgets all that wait, and no longer waits for the one that runs.
    void Clear();

    /// A request that takes longer no longer holds up the others. Its answer still counts.
    static inline int RequestTimeoutMs = 30000;

private:
    void RunNext();
    void Begin(const Work& work);
    void Complete(int request);

    std::deque<Work> pending;
    std::unique_ptr<engine::Timer> timeoutTimer;
    int running = 0; ///< its number; 0 when none does
    int last = 0;
    bool isRunningNext = false;
    std::shared_ptr<char> life = std::make_shared<char>(); ///< late calls look whether the queue is still there
};

} // namespace rvx

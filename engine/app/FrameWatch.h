/// Ends the program when a frame doesn't end, and tells before it does.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

class FrameWatch {
public:
    /// Watches this thread. `tell` is called on another one.
    explicit FrameWatch(std::function<void()> tell);
    ~FrameWatch();
    void FrameBegins() { ++frames; }

private:
    void Run(const std::function<void()>& tell);

    std::atomic<long> frames = 0;
    std::mutex lock;
    std::condition_variable woken;
    bool hasEnded = false;
    pthread_t watched = pthread_self();
    std::thread thread;
};

} // namespace engine

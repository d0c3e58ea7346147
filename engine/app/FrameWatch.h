/// Aborts the program if a frame hangs for more than a minute, at the latest after two minutes. Reports this first.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

class FrameWatch {
public:
    /// Watches the frames of the thread that creates this object. `tell` is called on another thread, before the abort.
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

/// Actions that any thread hands to the main thread.
#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>

namespace engine {

class Dispatcher {
public:
    /// The name stands in front of what it logs.
    explicit Dispatcher(std::string name) : name(std::move(name)) {}

    /// From any thread. Never waits for the action.
    void Enqueue(std::function<void()> action);
    /// Once a frame on the main thread: runs all, also those that are added meanwhile. A failing one is logged.
    void Run();

private:
    bool Next(std::function<void()>& action);
    void RunOne(const std::function<void()>& action);

    std::string name;
    std::mutex lock;
    std::deque<std::function<void()>> actions;
};

} // namespace engine

/// Runs actions from any thread on the main thread.
#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>

namespace engine {

class Dispatcher {
public:
    /// The name begins each line that the dispatcher logs.
    explicit Dispatcher(std::string name) : name(std::move(name)) {}

    /// Adds an action without waiting for it to run. May be called from any thread.
    void Enqueue(std::function<void()> action);
    /// Runs all actions, including those that are added during the call, and logs what they throw. Called once a frame
    /// on the main thread.
    void Run();

private:
    bool Next(std::function<void()>& action);
    void RunOne(const std::function<void()>& action);

    std::string name;
    std::mutex lock;
    std::deque<std::function<void()>> actions;
};

} // namespace engine

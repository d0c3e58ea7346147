/// Work on other threads: files, decoding, unpacking; never waiting for a network (engine/net). Its results become
/// visible all at once at the start of a frame, so that everything that runs in one frame sees the same state.
///
///     Job<std::string> job = RunInBackground([path] { return ReadFile(path); });
///     while (!job.Done()) ... next frame ...
///     if (job.Get()) Use(*job.Get());
#pragma once

#include "engine/base/Result.h"

#include <exception>
#include <functional>
#include <memory>
#include <optional>

namespace engine {

struct JobState {
    virtual ~JobState() = default;
    bool visible = false;  ///< touched by the main thread only
    bool hasEnded = false; ///< for the workers
};

/// A handle: copies mean the same work. Dropping it does not stop the work.
template<class T> class Job {
public:
    struct State : JobState {
        std::optional<Result<T>> result;
    };

    Job() = default;
    explicit Job(std::shared_ptr<State> state) : state(std::move(state)) {}

    /// False for an empty handle.
    explicit operator bool() const { return state != nullptr; }
    bool Done() const { return state && state->visible; }
    /// Only when done.
    Result<T>& Get() const { return *state->result; }
    const std::shared_ptr<State>& GetState() const { return state; }

private:
    std::shared_ptr<State> state;
};

void StartWork(std::shared_ptr<JobState> state, std::function<void()> work);

template<class T> T ResultValue(const Result<T>&);

/// `work` returns a Result; an exception that leaves it becomes its error.
template<class F> auto RunInBackground(F work)
{
    using T = decltype(ResultValue(work()));
    auto state = std::make_shared<typename Job<T>::State>();
    StartWork(state, [state = state.get(), work = std::move(work)]() mutable {
        try {
            state->result = work();
        } catch (const std::exception& error) {
            state->result = Error{error.what()};
        }
    });
    return Job<T>(state);
}

/// Before something goes that the work reads: takes it back when it hasn't begun, else waits for its end.
void EndWork(const std::shared_ptr<JobState>& state);

/// Makes finished work visible. The frame loop calls it first thing.
void DeliverFinishedWork();
/// The same, but waits for everything that was started: the stepped clock knows no "later".
void FinishAllWork();

} // namespace engine

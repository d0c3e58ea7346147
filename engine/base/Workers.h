/// Runs work on a few other threads: files, decoding, unpacking. Not for requests to servers, which would block these
/// threads for too long (see engine/net). All results become visible at the start of a frame, so that everything that
/// runs in one frame sees the same state.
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
    bool visible = false;  ///< only used by the main thread
    bool hasEnded = false; ///< protected by the workers' lock
};

/// A handle to work in the background. Copies refer to the same work. Destroying all handles doesn't stop it.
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
    /// Returns the result. Only valid if Done returns true.
    Result<T>& Get() const { return *state->result; }
    const std::shared_ptr<State>& GetState() const { return state; }

private:
    std::shared_ptr<State> state;
};

void StartWork(std::shared_ptr<JobState> state, std::function<void()> work);

template<class T> T ResultValue(const Result<T>&);

/// Runs `work` on another thread. It must return a Result; if it throws an exception, that becomes the error.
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

/// Cancels the work if it has not begun yet, else waits for its end. Call this before destroying something that the
/// work uses.
void EndWork(const std::shared_ptr<JobState>& state);

/// Makes finished work visible. Called at the start of each frame.
void DeliverFinishedWork();
/// Waits for all work that was started, then makes it visible. Used in stepped mode, where results must not depend on
/// the speed of the machine.
void FinishAllWork();

} // namespace engine
